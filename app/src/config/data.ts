/** The tabs of the app, and the entry cards at the top of the home tab. */

const tab = <Id extends string>(id: Id, title: string, icon: string) => ({
  /** The id by which the rest of the app names the tab, whatever its position. */
  id,
  title,
  icon: `assets/images/${icon}.png`,
  /** The animated icon, which plays once when the tab is selected. */
  active: `assets/images/${icon}.gif`,
})

/** The tabs of the app, in their order. */
export const tabBarList = [
  tab('home', '首页', 'tab_home_icon'),
  tab('inspiration', '灵感', 'tab_inspiration_icon'),
  tab('creation', '创作', 'tab_creation_icon'),
  tab('analysis', '数据', 'tab_analysis_icon'),
  tab('mine', '我的', 'tab_me_icon'),
]

export type TabId = (typeof tabBarList)[number]['id']

/** The cards at the top of the home tab. */
export const homeTopNavList = [
  { title: '广告灵感', image: 'assets/images/home_case_bg.png', leadsTo: 'ads' },
  { title: '创意学院', image: 'assets/images/home_course_bg.png', leadsTo: 'college' },
  { title: '一键大片', image: 'assets/images/home_hot_bg.png', leadsTo: 'microMovie' },
] as const

/** The industries that advertise here, and for each the brand and the films of one advertiser. */

// The app falls back on the same tree when it cannot reach the server.
import tree from '../../assets/configs/adIndustry.json' with { type: 'json' }

/**
 * The ids in this tree are the keys of `brands`. A second-level industry whose id has no row there
 * gets no advertiser.
 */
export const industryTree = tree.data

export interface Advertiser {
  readonly firstIndustry: { readonly id: number; readonly name: string }
  readonly secondIndustry: { readonly id: number; readonly name: string }
  /**
   * The number of a picture, not an address. The cases pass it to both `casePicture` and
   * `videoFile`, so picture and film belong together.
   */
  readonly cover: number
  readonly brand: string
  /**
   * Whatever follows the brand in its row of `brands`, so a row can be given more films without
   * other changes here.
   */
  readonly films: readonly string[]
}

/** By second-level industry: the number of a fitting cover, the brand, then its films. */
const brands: Readonly<
  Record<number, readonly [cover: number, brand: string, ...films: string[]]>
> = {
  100101: [1, '山海纪元手游', '开局一把木剑，三天练成满级剑仙', '等了三年的新职业，今天开放'],
  100102: [5, '糖果小镇', '只有百分之三的人能过第12关', '彩色方块越消越多，根本停不下来'],
  100103: [24, '我的古城', '兵力只有对面一半，怎么守住这座城', '别急着升级城墙，先把粮仓盖满'],
  100104: [24, '蓝湾行动', '队友倒下前，报了一个关键点位', '最后一座塔，五个人守了三分钟'],
  100105: [5, '茶馆五子棋', '爷爷走了一步，全场安静了', '连成四个还没赢，问题出在哪'],
  100106: [5, '一分钟小游戏', '等公交的两分钟，刚好玩一局', '奶奶玩得比我还快，不服来战'],
  100201: [14, '好邻居到家', '下班路上下单，到家菜也到了', '凑单别发愁，这份清单照着买'],
  100202: [9, '棉屿女装', '小个子怎么穿显高，看这三套就够', '一条裙子，从上班穿到周末'],
  100203: [7, '绯色彩妆', '黄皮选口红，认准这三个色号', '五分钟通勤妆，只用四样东西'],
  100204: [14, '果然鲜', '凌晨四点的菜园，工人已经开始采摘', '一口下去汁水四溅，这个番茄真甜'],
  100205: [18, '毛球日用', '猫粮换牌子不拉肚子，记住七天法则', '沾了一身猫毛，出门前滚两下'],
  100206: [22, '小脚丫母婴', '宝宝第一口辅食，从哪一样开始', '半夜冲奶不用开灯，新手爸爸的办法'],
  100301: [10, '安心分期', '借之前先算清楚，这张表帮你看懂利息', '装修分期怎么选，三种方案对比'],
  100302: [10, '江南信用卡', '加油、买菜、看电影，一张卡都能省', '账单日和还款日，一分钟讲明白'],
  100303: [20, '安舟保险', '给爸妈买保险前，先弄清这三件事', '理赔到底难不难，听听老客户怎么说'],
  100402: [16, '耳边音乐', '同一首歌，深夜听和清晨听不一样', '地铁里戴上耳机，世界安静了'],
  100403: [19, '半夏小说', '她重生回到婚礼前一天，这次不嫁了', '说好只看一章，抬头天亮了'],
  100404: [23, '随手证件照', '白墙前拍一张，十分钟拿到电子版', '简历照片怎么拍，显得精神又自然'],
  100405: [21, '职到招聘', '直接和老板聊，三天拿到两个面试', '简历这样改，回复率翻了一倍'],
  100501: [8, '巷子里火锅', '藏在巷子里的火锅，老板每天只卖60桌', '开业三天，门口的队排到了街角'],
  100502: [7, '一剪时光', '换个唇色，再剪短十厘米', '新娘试妆，三套造型怎么选'],
  100503: [17, '力行健身', '零基础第一节课，教练会带你做什么', '坐办公室的肩颈，一周练三次就松'],
  100504: [23, '拾光照相馆', '不会笑的人，摄影师只说了一句话', '爸妈结婚三十年，补拍了一张合影'],
  100505: [13, '到家啦', '两个小时，把客厅擦到发亮', '沙发用了八年，洗完像刚搬进来'],
  100601: [11, '青芽课堂', '单词背了就忘，换成图来记', '不敢举手的孩子，先在家里说三句'],
  100602: [11, '开口英语', '哑巴英语十年，她用半年敢开口了', '点咖啡只会说这一句？再学三句'],
  100603: [25, '匠心职校', '三分钟公开课：学会用手机拍产品', '画面总是发暗？先把东西搬到窗边'],
  100604: [12, '青芽少儿编程', '七岁孩子写的小游戏，全班都在玩', '让机器人跳舞，只要这六行'],
  100701: [3, '远岸汽车', '冬天零下十度，它还能跑多远', '一家五口出门，后备箱还能放下帐篷'],
  100702: [3, '城南车行', '试驾半小时，老婆当场说就它了', '十五万预算，第一辆电车怎么选'],
  100703: [3, '好车有数', '开了三年的电车，电池还剩多少', '车商不会告诉你的五个检查位置'],
  100801: [2, '轻舟旅行', '周五晚上出发，周日回来的海岛', '带爸妈出门，行程这样排不累'],
  100802: [2, '听海民宿', '推开窗就是海，一晚不到三百', '老板把自家院子，改成了六间客房'],
  100803: [2, '白沙湾', '退潮后的两小时，孩子不肯上岸', '淡季去海边，整片沙滩都是你的'],
  100804: [2, '准点出行', '机票什么时候买便宜，数据告诉你', '第一次坐船上岛，行李带多少'],
  100901: [13, '三木设计', '89平的老房子，改完多出一间书房', '插座留少了，住进去天天后悔'],
  100902: [13, '眠山家具', '小户型沙发，拉开就是一张床', '客厅不放茶几，能多出多少地方'],
  101001: [6, '青鸟手机', '夜里十一点的街角，一张没修的照片', '演唱会最后一排，也拍得清脸'],
  101003: [17, '脉动手表', '戴着它跑完人生第一个十公里', '睡得好不好，早上看一眼就知道'],
  101004: [16, '回声耳机', '同一首歌，换副耳机听见了呼吸声', '充一次电，陪我飞了三个来回'],
  101103: [4, '一杯山茶', '珍珠煮多久才弹牙，店长的秘密', '夏天的第一杯，少糖也好喝'],
  101203: [20, '一年一查', '三十岁以后，这几项别漏掉', '体检前一晚，到底能不能喝水'],
}

/** Mixed, so that neighbours belong to different first-level industries. */
export const advertisers: readonly Advertiser[] = [0, 1, 2, 3, 4, 5].flatMap((place) =>
  industryTree.adIndustries.flatMap(({ industryId, industryName, children }) => {
    // The outer loop goes over places and the inner one over first-level industries, which yields
    // the first child of each industry, then the second of each, and so on. Children beyond the
    // sixth are not reached; `place` would need more values for them.
    const second = children[place]
    // Industries have different numbers of children, so `second` can be undefined and must be
    // checked before its id is used.
    const known = second && brands[second.industryId]
    // `flatMap` drops the empty array, so an industry without a brand leaves no gap. The places in
    // the result are consecutive, and the cases number themselves by them.
    if (!known) return []
    // The order of the row matters here: cover, brand, then any number of films.
    const [cover, brand, ...films] = known
    return {
      firstIndustry: { id: industryId, name: industryName },
      secondIndustry: { id: second.industryId, name: second.industryName },
      cover,
      brand,
      films,
    }
  }),
)

/**
 * Includes first-level industries that have no advertiser; they fall back on cover 1. Otherwise
 * the cover is that of the industry's earliest advertiser: if its first child has no row in
 * `brands` and its second has cover 16, it gets 16. This must stay below `advertisers`, which is
 * read as soon as the module loads.
 */
export const firstIndustries = industryTree.adIndustries.map(({ industryId, industryName }) => ({
  id: industryId,
  name: industryName,
  cover: advertisers.find(({ firstIndustry }) => firstIndustry.id === industryId)?.cover ?? 1,
}))

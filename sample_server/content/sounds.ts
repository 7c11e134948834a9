/** Music by mood, and short sound effects. */

import { type OwnAddress, ownFile } from '#sample_server/addresses.ts'
import { coverCount, coverFile } from '#sample_server/content/media.ts'
import { idOf } from '#sample_server/ids.ts'

interface Piece {
  /**
   * Built in `music` from the category and the place within it, then passed through `idOf`,
   * whereas `categoryId` stays a plain number.
   */
  readonly id: bigint
  readonly categoryId: number
  readonly name: string
  readonly authorName: string | null
  readonly musicUrl: OwnAddress
  readonly coverUrl: OwnAddress | null
  /** In seconds. */
  readonly duration: number
}

interface SoundEffect {
  readonly id: bigint
  readonly name: string
  readonly musicUrl: OwnAddress
  readonly duration: number
}

/** The pieces of each category of the app's music library, with the number of their recording. */
const moods: Readonly<Record<number, Readonly<Record<string, number>>>> = {
  35001: { 像素冒险: 7, 通关时刻: 2, 奔跑的方块: 6 },
  35002: { 门后的人: 8, 雨夜来信: 13, 下一个路口: 12 },
  35003: { 竹林笛声: 4, 木吉他小调: 9, 午后琴房: 3 },
  35004: { 山间清风: 4, 薄荷汽水: 1, 晾晒的白衬衫: 9 },
  35005: { 窗边的光: 3, 凌晨图书馆: 16, 湖面: 11 },
  35006: { 晴天散步: 1, 周末出门: 17, 踩着拍子走: 19 },
  35007: { 第一次牵手: 10, 河边晚风: 18, 慢慢靠近: 11 },
  35008: { 外婆的院子: 11, 回家的车票: 3, 谢谢你一直在: 18 },
  35009: { 全速前进: 2, 再试一次: 17, 天亮出发: 14 },
  35010: { 谁在敲门: 12, 脚步声: 15, 消失的钥匙: 8 },
  35011: { 空座位: 13, 没有寄出的信: 8, 最后一班车: 11 },
  35012: { 决胜时刻: 5, 倒数十秒: 12, 红色警报: 14 },
  35013: { 远征: 14, 千帆过境: 5, 城门之下: 8 },
  35014: { 旧宅: 15, 深井: 12, 别回头: 13 },
  35015: { 棉花糖: 16, 睡前故事: 3, 云朵枕头: 10 },
  35016: { 放学后的天台: 17, 变身: 7, 夏日祭: 1 },
  35017: { 白色花束: 18, 誓言: 10, 第一支舞: 3 },
  35018: { 小火车: 19, 积木城堡: 6, 彩色气球: 16 },
  35019: { 小猫偷鱼: 6, 土味摇摆: 19, 魔性循环: 7 },
}

/**
 * Seconds of the recordings 1 to 19, hence the index `track - 1`. A track number in `moods` beyond
 * the end of this list would get a duration of 0.
 */
const trackSeconds = [27, 24, 26, 24, 24, 19, 21, 22, 21, 21, 21, 20, 21, 22, 21, 20, 21, 22, 20]
/**
 * Picked by track plus place, modulo 6, so a recording that serves several moods can change its
 * author: track 1 is by 北岸 at place 0 and by 小满 at place 1.
 */
const authors = ['山谷录音室', '北岸', '小满', '七号乐队', '林间电台', '阿树']

/** Not all pieces have an author or a cover, and some authors have long names. */
const exceptions: Readonly<Record<number, Partial<Piece>>> = {
  350031: { authorName: '海边的曼陀铃与老城木吉他合奏团队' },
  350041: { coverUrl: null },
  350051: { authorName: null },
}

/** Mixed, so that neighbours have different moods. */
export const music: readonly Piece[] = [0, 1, 2].flatMap((place) =>
  Object.entries(moods).flatMap(([category, pieces]) =>
    Object.entries(pieces)
      .slice(place, place + 1)
      .map(([name, track]) => {
        // The last digit is the place, from 0 to 2, so ids stay unique while a category has at
        // most ten pieces. Changing the order of names within a category gives them other ids, and
        // `exceptions` would then hit other pieces.
        const id = Number(category) * 10 + place
        // The first piece has track 7 and id 350010: author 7 % 6 = 1, cover 350010 % 25 + 1 = 11,
        // 21 seconds, and no extra folder as the id is even. The exceptions are spread last
        // because they must replace the computed fields, also with null.
        return {
          id: idOf(id),
          categoryId: Number(category),
          name,
          authorName: authors[(track + place) % authors.length] ?? '',
          // Every other file is told apart by its folder alone.
          musicUrl: ownFile(`music/track_${track}-${id}${id % 2 ? '/audio' : ''}.m4a`),
          coverUrl: coverFile((id % coverCount) + 1),
          duration: trackSeconds[track - 1] ?? 0,
          ...exceptions[id],
        }
      }),
  ),
)

/**
 * The file name is independent of the id, so an effect can be renamed or renumbered without
 * touching its recording.
 */
const effect = (id: number, file: string, name: string, duration: number): SoundEffect => ({
  id: idOf(id),
  name,
  musicUrl: ownFile(`sounds/${file}.m4a`),
  duration,
})

/**
 * Effect ids are the id of the group times 100 plus a running number, such as 203 for the third
 * one in group 2. They are written by hand, so a new effect needs a number that is still free.
 */
export const soundEffects: readonly {
  readonly id: number
  readonly name: string
  readonly effects: readonly SoundEffect[]
}[] = [
  {
    id: 1,
    name: '提示',
    effects: [
      effect(101, 'ding', '叮', 2),
      effect(102, 'pop', '冒泡', 1),
      effect(103, 'success', '成功', 2),
      effect(104, 'wrong', '答错了', 1),
    ],
  },
  {
    id: 2,
    name: '动作',
    effects: [
      effect(201, 'whoosh', '快速划过', 1),
      effect(202, 'boing', '弹跳', 1),
      effect(203, 'camera_shutter', '快门', 1),
    ],
  },
  {
    id: 3,
    name: '气氛',
    effects: [
      effect(301, 'applause', '掌声', 3),
      effect(302, 'drum_roll', '鼓点', 3),
      effect(303, 'coins', '金币到账', 2),
    ],
  },
]

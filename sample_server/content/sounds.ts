/** Music by mood, and short sound effects. */

import { type OwnAddress, ownFile } from '#sample_server/addresses.ts'
import { coverCount, coverFile } from '#sample_server/content/media.ts'

interface Piece {
  readonly id: number
  readonly categoryId: number
  readonly name: string
  readonly authorName: string | null
  readonly musicUrl: OwnAddress
  readonly coverUrl: OwnAddress | null
  /** In seconds. */
  readonly duration: number
}

interface SoundEffect {
  readonly id: number
  readonly name: string
  readonly musicUrl: OwnAddress
  readonly duration: number
}

/** By the categories of the app's music library: a track of that mood, then the pieces. */
const moods: Readonly<Record<number, readonly [track: number, ...names: string[]]>> = {
  35001: [5, '像素冒险', '通关时刻', '奔跑的方块'],
  35002: [3, '门后的人', '雨夜来信', '下一个路口'],
  35003: [4, '竹林笛声', '木吉他小调', '午后琴房'],
  35004: [4, '山间清风', '薄荷汽水', '晾晒的白衬衫'],
  35005: [3, '窗边的光', '凌晨图书馆', '湖面'],
  35006: [1, '晴天散步', '周末出门', '踩着拍子走'],
  35007: [3, '第一次牵手', '河边晚风', '慢慢靠近'],
  35008: [3, '外婆的院子', '回家的车票', '谢谢你一直在'],
  35009: [2, '全速前进', '再试一次', '天亮出发'],
  35010: [6, '谁在敲门', '脚步声', '消失的钥匙'],
  35011: [3, '空座位', '没有寄出的信', '最后一班车'],
  35012: [5, '决胜时刻', '倒数十秒', '红色警报'],
  35013: [5, '远征', '千帆过境', '城门之下'],
  35014: [5, '旧宅', '深井', '别回头'],
  35015: [3, '棉花糖', '睡前故事', '云朵枕头'],
  35016: [2, '放学后的天台', '变身', '夏日祭'],
  35017: [3, '白色花束', '誓言', '第一支舞'],
  35018: [6, '小火车', '积木城堡', '彩色气球'],
  35019: [6, '小猫偷鱼', '土味摇摆', '魔性循环'],
}

const trackSeconds = [27, 24, 26, 24, 24, 19]
const authors = ['山谷录音室', '北岸', '小满', '七号乐队', '林间电台', '阿树']

/** Not all pieces have an author or a cover, and some authors have long names. */
const exceptions: Readonly<Record<number, Partial<Piece>>> = {
  350031: { authorName: '海边的曼陀铃与老城木吉他合奏团队' },
  350041: { coverUrl: null },
  350051: { authorName: null },
}

/** Mixed, so that neighbours have different moods. */
export const music: readonly Piece[] = [0, 1, 2].flatMap((place) =>
  Object.entries(moods).map(([category, [track, ...names]]) => {
    const id = Number(category) * 10 + place
    return {
      id,
      categoryId: Number(category),
      name: names[place] ?? '',
      authorName: authors[(track + place) % authors.length] ?? '',
      musicUrl: ownFile(`music/track_${track}-${id}.m4a`),
      coverUrl: coverFile((id % coverCount) + 1),
      duration: trackSeconds[track - 1] ?? 0,
      ...exceptions[id],
    }
  }),
)

const effect = (id: number, file: string, name: string, duration: number): SoundEffect => ({
  id,
  name,
  musicUrl: ownFile(`sounds/${file}.m4a`),
  duration,
})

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

/** The categories of the music library. */

import { imgNoX } from '#app/utils/asset_utils.ts'

export interface Classify {
  readonly id: number
  readonly name: string
  readonly englishName: string
  /** The path of a picture that belongs to the app. */
  readonly coverUrl: string
}

const mood = (id: number, name: string, englishName: string, picture: string): Classify => ({
  id,
  name,
  englishName,
  coverUrl: imgNoX(picture),
})

/** The moods in the order of their cards. */
export const moods: readonly Classify[] = [
  mood(35005, '安静', 'SLICE', 'editor_anjing.webp'),
  mood(35006, '轻快', 'HAPPY', 'editor_qingkuai.webp'),
  mood(35007, '浪漫', 'ROMANCE', 'editor_langman.png'),
  mood(35008, '感人', 'MOVING', 'editor_ganren.webp'),
  mood(35009, '进取', 'POSITIVE', 'editor_jinqu.webp'),
  mood(35010, '悬念', 'SUSPENSE', 'editor_xuannian.webp'),
  mood(35004, '清新', 'FRESH', 'editor_qingxi.webp'),
  mood(35002, '剧情', 'PLOT', 'editor_juqing.png'),
  mood(35016, '动漫', 'COMIC', 'editor_dongman.webp'),
  mood(35017, '婚礼', 'WEDDING', 'editor_hunli.webp'),
  mood(35018, '儿童', 'CHILD', 'editor_ertong.webp'),
  mood(35001, '游戏', 'GAME', 'editor_youxi.png'),
  mood(35011, '悲伤', 'SAD', 'editor_beishang.webp'),
  mood(35012, '紧张', 'NERVOUS', 'editor_jinzhang.png'),
  mood(35013, '史诗', 'EPIC', 'editor_shishi.webp'),
  mood(35014, '恐怖', 'FEAR', 'editor_kongbu.png'),
  mood(35015, '柔和', 'SOFT', 'editor_rouhe.webp'),
  mood(35003, '乐器', 'INSTRUMENT', 'editor_leqi.png'),
  mood(35019, '网络沙雕', 'INTERNET', 'editor_shadiao.png'),
]

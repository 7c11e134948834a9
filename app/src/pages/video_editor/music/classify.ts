/** The categories of the music library. */

import { imgNoX } from '#app/utils/asset_utils.ts'
import type { ServerId } from '#toolkit/json_reader.ts'

/**
 * A category as the library shows it. The id has the type that EditorMusicBloc takes as its
 * categoryId. It says nothing about the position in the list below, where 35004n comes seventh,
 * after 35010n.
 */
export interface Classify {
  readonly id: ServerId
  readonly name: string
  readonly englishName: string
  /** The path of a picture that belongs to the app. */
  readonly coverUrl: string
}

/**
 * The last three parameters are all strings, so the compiler does not notice if they are swapped.
 * The picture is a bare file name with its extension, as some are webp and others png; imgNoX
 * makes the path from it.
 */
const mood = (id: ServerId, name: string, englishName: string, picture: string): Classify => ({
  id,
  name,
  englishName,
  coverUrl: imgNoX(picture),
})

/** The moods in the order of their cards. */
export const moods: readonly Classify[] = [
  mood(35005n, '安静', 'SLICE', 'editor_anjing.webp'),
  mood(35006n, '轻快', 'HAPPY', 'editor_qingkuai.webp'),
  mood(35007n, '浪漫', 'ROMANCE', 'editor_langman.png'),
  mood(35008n, '感人', 'MOVING', 'editor_ganren.webp'),
  mood(35009n, '进取', 'POSITIVE', 'editor_jinqu.webp'),
  mood(35010n, '悬念', 'SUSPENSE', 'editor_xuannian.webp'),
  mood(35004n, '清新', 'FRESH', 'editor_qingxi.webp'),
  mood(35002n, '剧情', 'PLOT', 'editor_juqing.png'),
  mood(35016n, '动漫', 'COMIC', 'editor_dongman.webp'),
  mood(35017n, '婚礼', 'WEDDING', 'editor_hunli.webp'),
  mood(35018n, '儿童', 'CHILD', 'editor_ertong.webp'),
  mood(35001n, '游戏', 'GAME', 'editor_youxi.png'),
  mood(35011n, '悲伤', 'SAD', 'editor_beishang.webp'),
  mood(35012n, '紧张', 'NERVOUS', 'editor_jinzhang.png'),
  mood(35013n, '史诗', 'EPIC', 'editor_shishi.webp'),
  mood(35014n, '恐怖', 'FEAR', 'editor_kongbu.png'),
  mood(35015n, '柔和', 'SOFT', 'editor_rouhe.webp'),
  mood(35003n, '乐器', 'INSTRUMENT', 'editor_leqi.png'),
  mood(35019n, '网络沙雕', 'INTERNET', 'editor_shadiao.png'),
]

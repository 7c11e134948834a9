/** What the long lesson says: six chapters with a picture and two lines of words for each scene. */

import { bubbleTea, groceries, hotpot } from './motifs/food.ts'
import { gemBoard } from './motifs/games.ts'
import { hungryCat, idPhoto, jobMagnet, nightBook, talkingBubbles } from './motifs/people.ts'
import {
  dressOnHanger,
  dumbbell,
  headphones,
  lipstick,
  nightPhone,
  sneaker,
} from './motifs/things.ts'
import { electricCar, islandWindow, livingRoom } from './motifs/travel.ts'
import type { Advertisement } from './poster.ts'

/**
 * Colours and pattern belong to the chapter, so its scenes share one look and differ only in motif
 * and words. Both types come from the advertisements, so a pattern that those do not know fails
 * the type check here.
 */
interface Chapter extends Pick<Advertisement, 'colours' | 'pattern'> {
  readonly name: string
  /**
   * The motif comes first, and whatever follows it is a line of words. The type allows any number
   * of lines, even none, so the compiler does not notice a scene that has lost its second one.
   */
  readonly scenes: readonly (readonly [Advertisement['motif'], ...words: string[]])[]
}

/**
 * The order here is the order of the lesson, for chapters as for scenes. Each chapter has four
 * scenes, 24 in all, and a motif may come back in another chapter. The place of a colour in its
 * list carries meaning: the third is white in every chapter, so keep the order when changing one.
 */
export const chapters: readonly Chapter[] = [
  {
    name: '准备',
    colours: ['#3D5AFE', '#141B52', '#FFFFFF', '#FFB37A'],
    pattern: 'rings',
    scenes: [
      [nightPhone, '三分钟', '学会手机拍摄'],
      [nightPhone, '先擦镜头', '再按快门'],
      [groceries, '道具摆好', '一次拍完'],
      [nightBook, '写下三句话', '再开始拍'],
    ],
  },
  {
    name: '光线',
    colours: ['#FFB199', '#F0605F', '#FFFFFF', '#6B2424'],
    pattern: 'dots',
    scenes: [
      [livingRoom, '靠近窗户', '就是好灯光'],
      [bubbleTea, '光从侧面来', '杯子更立体'],
      [lipstick, '别开闪光灯', '颜色会发白'],
      [electricCar, '车身反光', '换个角度拍'],
    ],
  },
  {
    name: '构图',
    colours: ['#2CB6A4', '#0A655F', '#FFFFFF', '#FFE14D'],
    pattern: 'stripes',
    scenes: [
      [sneaker, '主角放中间', '四周留干净'],
      [hotpot, '再近一点', '细节会说话'],
      [hungryCat, '蹲下来拍', '和它一样高'],
      [dressOnHanger, '衣服挂直', '褶皱先熨平'],
    ],
  },
  {
    name: '运镜',
    colours: ['#19A7DC', '#0656A0', '#FFFFFF', '#FFE14D'],
    pattern: 'hills',
    scenes: [
      [dumbbell, '手肘夹紧', '画面就稳'],
      [islandWindow, '慢慢推近', '不要来回晃'],
      [bubbleTea, '一个镜头', '只讲一件事'],
      [idPhoto, '多拍一条', '少一次返工'],
    ],
  },
  {
    name: '声音',
    colours: ['#FF8A4C', '#C9301C', '#FFFFFF', '#FFE14D'],
    pattern: 'rings',
    scenes: [
      [headphones, '关掉风扇', '声音才干净'],
      [talkingBubbles, '多说短句', '像和朋友聊天'],
      [nightBook, '字幕大一点', '静音也看得懂'],
      [headphones, '音乐小一点', '别盖住人声'],
    ],
  },
  {
    name: '剪辑',
    colours: ['#8A4DFF', '#34117A', '#FFFFFF', '#FFD23E'],
    pattern: 'rays',
    scenes: [
      [hotpot, '前三秒', '放最香的画面'],
      [gemBoard, '两秒一换', '节奏不拖'],
      [jobMagnet, '结尾说清楚', '下一步点哪里'],
      [nightPhone, '今天的作业', '拍一杯热茶'],
    ],
  },
]

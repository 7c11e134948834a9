import { AudioChangerType as Type } from '#proto/gen/engine/audio_pb.js'

/** A voice that clips and recordings can be given. */
interface Whine {
  readonly changerId: Type
  readonly name: string
}

/** The voices in the order in which they are offered. The first is the original voice. */
export const whines: readonly Whine[] = [
  { changerId: Type.AUDIO_CHANGER_NONE, name: '原声' },
  { changerId: Type.AUDIO_CHANGER_MINIONS, name: '小黄人' },
  { changerId: Type.AUDIO_CHANGER_BADBOY, name: '小屁孩' },
  { changerId: Type.AUDIO_CHANGER_UNCLE, name: '大叔' },
  { changerId: Type.AUDIO_CHANGER_CUTE, name: '小姐姐' },
  { changerId: Type.AUDIO_CHANGER_ROBOT, name: '机器人' },
  { changerId: Type.AUDIO_CHANGER_HEAVY_MACHINERY, name: '重机械' },
  { changerId: Type.AUDIO_CHANGER_ECHO, name: '回音' },
]

/** The label of a changed voice; a space for the original voice and for unknown ones. */
export const changerName = (changerId: number): string =>
  (changerId && whines.find((whine) => whine.changerId === changerId)?.name) || ' '

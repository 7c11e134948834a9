/** What stands for each topic of the lessons, on their slides and on the covers of the courses. */

import type { TopicName } from '#sample_server/content/lesson_topics.ts'
import { bubbleTea, hotpot } from './motifs/food.ts'
import { gemBoard } from './motifs/games.ts'
import { idPhoto, jobMagnet, nightBook, talkingBubbles } from './motifs/people.ts'
import { headphones, lipstick, nightPhone, sneaker, walletWithCoins } from './motifs/things.ts'
import type { Advertisement } from './poster.ts'

/**
 * Only what depends on the topic; words and layout have to come from whoever uses the look.
 */
type Look = Pick<Advertisement, 'colours' | 'pattern' | 'motif'>

/**
 * Puts white in the third place, so that no topic has to repeat it: '#5B7CFA', '#1E2F97',
 * '#FFE14D' become '#5B7CFA', '#1E2F97', '#FFFFFF', '#FFE14D'. The labelled tuple makes a missing
 * or a fourth colour a type error.
 */
const look = (
  motif: Look['motif'],
  pattern: Look['pattern'],
  ...[above, below, pop]: readonly [above: string, below: string, pop: string]
): Look => ({ motif, pattern, colours: [above, below, '#FFFFFF', pop] })

/**
 * The record is keyed by the topic names, so a new topic does not compile until it has a look
 * here, nor does a look for an unknown topic. No two topics share a motif.
 */
export const lessonLooks: Readonly<Record<TopicName, Look>> = {
  audience: look(jobMagnet, 'dots', '#5B7CFA', '#1E2F97', '#FFE14D'),
  promise: look(bubbleTea, 'rings', '#FF8FA3', '#B3324F', '#FFF0B8'),
  script: look(nightBook, 'stripes', '#3A4DA8', '#141B52', '#FFD27A'),
  opening: look(hotpot, 'rays', '#FF9A3D', '#C9301C', '#FFE14D'),
  light: look(lipstick, 'rings', '#FFB199', '#B4413F', '#FFF3C4'),
  framing: look(sneaker, 'stripes', '#2CB6A4', '#0A655F', '#FFE14D'),
  camera: look(nightPhone, 'rings', '#3D5AFE', '#141B52', '#FFB37A'),
  sound: look(headphones, 'dots', '#8A4DFF', '#34117A', '#FFD23E'),
  talking: look(talkingBubbles, 'hills', '#19A7DC', '#0656A0', '#FFE14D'),
  editing: look(gemBoard, 'rays', '#D65DB1', '#5A189A', '#FFE14D'),
  captions: look(idPhoto, 'hills', '#38BDF8', '#075985', '#FFE14D'),
  review: look(walletWithCoins, 'stripes', '#22B573', '#0B5B3B', '#FFF27A'),
}

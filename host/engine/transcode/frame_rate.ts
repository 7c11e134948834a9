/** Limits the frame rate of a film. */

import type { VideoSample } from 'mediabunny'

type Frame = Pick<VideoSample, 'timestamp' | 'setTimestamp' | 'close'>

/** The highest frame rate that is kept; faster videos lose frames. */
const highestFrameRate = 30
/** Tolerance for jitter in the cameras' timestamps: a frame may miss its turn by so much. */
const jitter = 1 / 90

/**
 * Gives the frames that are kept, each open until the next. One that comes too early waits for its
 * turn and is dropped if another follows by then: a screen recording may stand still behind it.
 * `end` is the end of the film, in seconds.
 */
export async function* keptFrames<Kind extends Frame>(
  frames: AsyncIterable<Kind>,
  end: number,
): AsyncGenerator<Kind, void> {
  let turn = Number.NEGATIVE_INFINITY
  let waiting: Kind | null = null

  function* show(frame: Kind) {
    turn = Math.max(turn, frame.timestamp) + 1 / highestFrameRate
    try {
      yield frame
    } finally {
      frame.close()
    }
  }
  /** `next`: when something else is to be seen. */
  function* showInTurn(early: Kind | null, next: number) {
    if (early && next > turn + jitter) {
      early.setTimestamp(turn)
      yield* show(early)
    } else early?.close()
  }

  try {
    for await (const frame of frames) {
      const early = waiting
      waiting = frame
      yield* showInTurn(early, frame.timestamp)
      if (frame.timestamp < turn - jitter) continue
      waiting = null
      yield* show(frame)
    }
    const last = waiting
    waiting = null
    yield* showInTurn(last, end)
  } finally {
    waiting?.close()
  }
}

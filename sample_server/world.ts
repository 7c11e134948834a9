/** The state that all endpoints of one running server share. */

import type { LiveRooms } from '#sample_server/live/rooms.ts'
import type { OpenMemory } from '#sample_server/memory.ts'

/** An upload of one file; its token lets the phone send the file. */
export interface Upload {
  /** Null where nobody was logged in. */
  readonly userId: number | null
  readonly fileName: string
  readonly until: number
  arrived: boolean
  /** Whether a film was to be made of it, successfully or not. */
  isUsed?: boolean
}

/** A finished call, for tests and the overview page. */
export interface FinishedCall {
  readonly time: number
  readonly path: string
  /** Without secrets. */
  readonly fields: Readonly<Record<string, unknown>>
  readonly result: number
}

export interface World extends OpenMemory {
  readonly origin: string
  readonly signKey: string
  /** By ticket. */
  readonly uploads: Map<string, Upload>
  /** Captcha pages that are open, and the proofs of those that were passed. */
  readonly captchas: Set<string>
  readonly captchaProofs: Set<string>
  /** By token: the phone whose owner has to pick one of several users. */
  readonly userPicks: Map<string, string>
  readonly liveRooms: LiveRooms
  readonly finishedCalls: FinishedCall[]
}

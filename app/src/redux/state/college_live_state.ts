/** The live lesson that is open, and the room that it takes place in. */
export type CollegeLiveState = Readonly<Record<never, never>>

export const collegeLiveState: CollegeLiveState = {}

/** A labelled text, as information pages and the browser show it. */
export interface BaseKeyValue {
  readonly key: string
  readonly value: string | null
}

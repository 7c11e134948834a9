/** One of the app's settings on the phone. */
export interface Preference {
  readonly key: string
  readonly value: unknown
  readonly valueType: string
}

export const preferenceText = ({ value }: Preference): string =>
  Array.isArray(value) ? JSON.stringify(value) : String(value)

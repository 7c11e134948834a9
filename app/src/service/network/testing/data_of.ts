import type { Answer } from '#app/service/network/server_call.ts'

/** For answers that a test needs to go on. */
export async function dataOf<T>(call: Promise<Answer<T>>): Promise<T> {
  const { data, failure } = await call
  if (failure) throw new Error(failure.message)
  return data
}

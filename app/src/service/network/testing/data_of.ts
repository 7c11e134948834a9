import type { Answer } from '#app/service/network/server_call.ts'

/** The data of a call that must succeed for the test to go on. */
export async function dataOf<T>(call: Promise<Answer<T>>): Promise<T> {
  const { data, failure } = await call
  if (failure) throw new Error(failure.message)
  return data
}

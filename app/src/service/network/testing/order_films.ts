import * as MicroMovieNetService from '#app/service/network/micro_movie_net_service.ts'
import { dataOf } from '#app/service/network/testing/data_of.ts'

/** Uploads two photos and orders one-click films of them. */
export async function orderFilms(expectNum: number): Promise<void> {
  const places = await dataOf(MicroMovieNetService.requestTokenAndPointList(2))
  for (const { endpoints, token } of places) {
    await fetch(`${endpoints?.[0]}/${token}`, { method: 'PUT', body: 'a photo' })
  }
  const tokens = places.map(({ token }) => token ?? '')
  const resourceIds = await dataOf(MicroMovieNetService.generateResource(tokens))
  await dataOf(MicroMovieNetService.produce({ resourceIds, types: [2], expectNum, format: 1 }))
}

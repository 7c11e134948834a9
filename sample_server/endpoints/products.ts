/** The films that a user has made: registering an upload, ordering films, listing, deleting. */

import type { Right, User } from '#sample_server/accounts.ts'
import { ownPage } from '#sample_server/addresses.ts'
import {
  type Call,
  type Endpoints,
  listField,
  numberField,
  Refusal,
  signedIn,
  textField,
} from '#sample_server/calls.ts'
import { oneClickFilm, shapedVideoFile } from '#sample_server/content/media.ts'
import { idOf, numberOf } from '#sample_server/ids.ts'
import type { Product } from '#sample_server/memory.ts'
import { numberedPage } from '#sample_server/paging.ts'
import {
  arrivedUpload,
  belongsTo,
  maxFilmMaterials,
  openUpload,
  uploadAddress,
} from '#sample_server/uploads.ts'
import { describeVideo } from '#sample_server/video_file.ts'

const rightsBySource: Readonly<Record<number, Right>> = {
  1: 'MAKE_TEMPLATE_VIDEO',
  2: 'MAKE_MICRO_FILM',
  3: 'VIDEO_EDIT',
}

const mostFilmsAtOnce = 12

/** Milliseconds by which the lists lag behind, as those of big servers do. */
const lag = 1_000

interface Material {
  readonly resourceId?: string
  /** 1 clip, 2 photo. */
  readonly type?: number
}

export const productEndpoints: Endpoints = {
  '/rest/vista/studio/media/upload/prepare': (call) => ({
    // The phone's exporter gets nothing but this text, so it is the whole address for the file.
    uploadSignature: uploadAddress(openUpload(call.world, signedIn(call), '.mp4')),
  }),

  '/rest/vistaStudio/my/product/upload': async (call) => {
    const user = signedIn(call)
    const sourceType = numberField(call, 'sourceType')
    requireRight(user, sourceType)
    const upload = arrivedUpload(call.world, user, textField(call, 'token'))
    // Each upload counts once, also for a phone that has missed the reply.
    if (upload.isUsed) throw new Refusal(409, '该视频已提交')
    upload.isUsed = true
    const productId = await registerUpload(call, sourceType, upload.fileName)
    return { produceStatus: 1, sourceType, videoId: String(idOf(productId)) }
  },

  /** Materials are uploaded without a login; only the films need one. */
  '/rest/vistaStudio/common/app/batchGetIssueToken': (call) => {
    const count = numberField(call, 'tokenNum')
    if (count < 1 || count > maxFilmMaterials) {
      throw new Refusal(400, `一次最多上传${maxFilmMaterials}个素材`)
    }
    return {
      // One more than asked for, which the phone leaves alone.
      datas: Array.from({ length: count + 1 }, () => ({
        endpoints: [ownPage('/uploads')],
        token: openUpload(call.world, call.user),
      })),
    }
  },

  '/rest/vistaStudio/common/batchPostUploadProcess': (call) => {
    const tickets = listField(call, 'tokens')
    const uploads = tickets.map((ticket) => arrivedUpload(call.world, call.user, ticket))
    return { resourceIds: uploads.map(({ fileName }) => fileName) }
  },

  '/rest/vistaStudio/microfilm/app/produce': (call) => {
    const { memory, uploads } = call.world
    const user = signedIn(call)
    requireRight(user, 2)
    const own = [...uploads.values()].filter((upload) => belongsTo(upload, user))
    const materials = listField(call, 'materialInfos') as readonly (Material | null)[]
    const isKnown = (id?: string) => own.some(({ fileName }) => fileName === id)
    if (!materials.length || !materials.every((material) => isKnown(material?.resourceId))) {
      throw new Refusal(404, '素材不存在')
    }
    const count = numberField(call, 'expectNum')
    if (count < 1 || count > mostFilmsAtOnce) throw new Refusal(400, '视频数量有误')
    const isWide = numberField(call, 'format') === 1
    const photo = materials.find((material) => material?.type === 2)?.resourceId
    const orderedAt = Date.now()
    for (let number = 1; number <= count; number++) {
      const id = ++memory.lastProductId
      memory.products.push({
        // This server can make no films: it gives a ready one behind the user's own picture.
        ...(isWide ? shapedVideoFile(id, 'wide') : oneClickFilm(id)),
        ...(photo && { coverUrl: uploadAddress(photo) }),
        id,
        userId: user.id,
        sourceType: 2,
        name: `一键大片 ${number}`,
        bytes: 4_000_000,
        readyAt: orderedAt + 2_000 + number * 3_000,
        orderedAt,
      })
    }
    return {}
  },

  '/rest/vistaStudio/my/product/list': (call) => {
    const sourceType = numberField(call, 'sourceType')
    const products = ownProducts(call)
      .filter((product) => product.sourceType === sourceType && isReady(product))
      .sort((one, other) => other.readyAt - one.readyAt || other.id - one.id)
    return {
      datas: numberedPage(call, products).map(productInfo),
      pageNum: numberField(call, 'pageNum', 1),
      pageSize: numberField(call, 'pageSize', 20),
      totalSize: products.length,
    }
  },

  /**
   * Names the one-click films that are still being rendered, and describes the finished ones asked for.
   * A film is in neither list shortly after its order, and shortly before it is finished.
   */
  '/rest/vistaStudio/my/product/polling': (call) => {
    const asked = listField(call, 'productIds')
    const products = ownProducts(call)
    const now = Date.now()
    return {
      datas: products
        .filter((product) => isReady(product) && asked.includes(String(idOf(product.id))))
        .map(productInfo),
      unfinishedProductIds: products
        .filter(({ orderedAt = now, readyAt }) => orderedAt + lag <= now && now < readyAt - lag)
        .map(({ id }) => String(idOf(id))),
    }
  },

  '/rest/vistaStudio/my/product/delete': (call) => {
    const productId = numberOf(textField(call, 'productId'))
    const product = ownProducts(call).find(({ id }) => id === productId)
    if (!product) throw new Refusal(404, '作品不存在')
    const { memory } = call.world
    memory.products = memory.products.filter((other) => other !== product)
    return {}
  },
}

function requireRight(user: User, sourceType: number): void {
  const right = rightsBySource[sourceType]
  if (!right || !user.rights.includes(right)) throw new Refusal(403, '该账号暂无权限')
}

async function registerUpload(call: Call, sourceType: number, fileName: string): Promise<number> {
  const { memory, uploadFolder } = call.world
  const video = await describeVideo(uploadFolder, fileName)
  if (!video) throw new Refusal(400, '无法识别该视频')
  const id = ++memory.lastProductId
  memory.products.push({
    ...video,
    id,
    userId: signedIn(call).id,
    sourceType,
    name: sourceType === 1 ? '模板视频' : '视频剪辑',
    readyAt: Date.now() + lag,
  })
  return id
}

const ownProducts = (call: Call) => {
  const user = signedIn(call)
  return call.world.memory.products.filter(({ userId }) => userId === user.id)
}

const isReady = ({ readyAt }: Product) => readyAt <= Date.now()

const productInfo = (product: Product) => ({
  productId: String(idOf(product.id)),
  name: product.name,
  sourceType: product.sourceType,
  produceStatus: 2,
  coverUrl: product.coverUrl,
  videoUrl: product.videoUrl,
  videoBytes: product.bytes,
  width: product.width,
  height: product.height,
  duration: product.milliseconds,
  published: false,
  publishBqStatus: 0,
})

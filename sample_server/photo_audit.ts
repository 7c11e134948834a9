/**
 * Checks photos for the app: whatever is mostly red is refused. Requests are signed, and their photos
 * are encrypted with a key that only this service can read.
 */

import { createDecipheriv, createHash, timingSafeEqual } from 'node:crypto'
import { Hono } from 'hono'
import forge from 'node-forge'
import sharp from 'sharp'

export interface PhotoAuditKeys {
  /** Shared with the app. */
  readonly accessSecret: string
  /** An RSA key as PEM, of which the app has the public half. */
  readonly privateKey: string
}

export function photoAudit({ accessSecret, privateKey }: PhotoAuditKeys): Hono {
  const site = new Hono()
  site.post('/rest/n/qmovie/app/autoAuditImageStr', async ({ req, json }) => {
    const header = (name: string) => req.header(name) ?? ''
    const signed = `nonce=${header('nonce')}&timestamp=${header('timestamp')}`
    const expected = createHash('md5').update(`${signed}&accessSecret=${accessSecret}`).digest()
    const given = Buffer.from(header('sign'), 'hex')
    if (given.length !== expected.length || !timingSafeEqual(given, expected)) {
      return json({ result: 403, error_msg: '签名错误' })
    }
    try {
      const key = decryptKey(header('encryptKey'), privateKey)
      const iv = Buffer.from(header('encryptAv'), 'base64')
      const { images } = await req.json<{ images: string[] }>()
      const failedList: number[] = []
      for (const [index, image] of images.entries()) {
        const decipher = createDecipheriv('aes-128-cbc', key, iv)
        const photo = Buffer.concat([decipher.update(image, 'base64'), decipher.final()])
        if (await isMostlyRed(photo)) failedList.push(index)
      }
      return json({ result: 1, auditStatus: failedList.length > 0 ? -1 : 1, failedList })
    } catch {
      return json({ result: 400, error_msg: '请求格式错误' })
    }
  })
  return site
}

/** Node's own functions no longer decrypt PKCS #1 v1.5 padding. */
function decryptKey(encrypted: string, privateKey: string): Buffer {
  const key = forge.pki.privateKeyFromPem(privateKey)
  const text = key.decrypt(forge.util.decode64(encrypted), 'RSAES-PKCS1-V1_5')
  return Buffer.from(text, 'latin1')
}

async function isMostlyRed(photo: Buffer): Promise<boolean> {
  const { channels } = await sharp(photo).stats()
  const [red = 0, green = 0, blue = 0] = channels.map(({ mean }) => mean)
  return red > 2 * Math.max(green, blue)
}

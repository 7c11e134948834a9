/** Finds the places of a template's texts in its frames. */

import { create } from '@bufbuild/protobuf'
import type { MvEditorTextInfo } from '#app/pages/template/template_video/models/mv_editor_text_config.ts'
import type { MvSetting } from '#app/pages/template/template_video/models/mv_setting.ts'
import {
  type EditableTextInfo,
  EditableTextInfoSchema,
  type MvReplaceableAsset,
} from '#proto/gen/template_pb.js'

/** Leaves out places without a layer, and layers without a text. */
export const editableTextsOf = (
  { editPhotos }: MvSetting,
  layers: readonly MvReplaceableAsset[],
  texts: readonly MvEditorTextInfo[],
): EditableTextInfo[] =>
  editPhotos.flatMap(({ time, areas }) =>
    areas.flatMap(({ assetRefId, rect }) => {
      // If layers share a `refId`, the last one counts.
      const layer = layers.findLast(({ refId }) => refId === assetRefId)
      const text = findText(texts, layer?.mvFeature?.mvText?.textId)
      // An empty list makes `flatMap` skip the area. This covers a missing layer as well, since
      // `findText` gives undefined without a text id.
      if (!assetRefId || !text) return []
      // A short `rect` is filled up with zeros: [10, 20] gives left 10, top 20, width 0 and height
      // 0.
      const [left = 0, top = 0, width = 0, height = 0] = rect
      return create(EditableTextInfoSchema, {
        assetId: assetRefId,
        editTextId: text.id,
        editText: text.content,
        timeStamp: time,
        editableRect: { left, top, width, height },
      })
    }),
  )

/**
 * An empty id is treated like a missing one and finds nothing. Of texts with the same id the last
 * one counts.
 */
export const findText = (texts: readonly MvEditorTextInfo[], textId: string | undefined) =>
  textId ? texts.findLast(({ id }) => id === textId) : undefined

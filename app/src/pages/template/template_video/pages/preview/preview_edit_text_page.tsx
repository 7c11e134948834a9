/** Shows the editable texts of a template on pictures of the video. */

import { useEffect, useState } from 'react'
import { PMPressButton } from '#app/components/standard/standard_button_widget.tsx'
import { findText } from '#app/pages/template/template_video/models/editable_texts.ts'
import styles from '#app/pages/template/template_video/pages/preview/preview_edit_text_page.module.css'
import {
  type TextPicture,
  textPictures,
} from '#app/pages/template/template_video/pages/preview/text_actions.ts'
import type { ProjectBloc } from '#app/pages/template/template_video/pages/project/project_bloc.ts'
import { TextBoxes } from '#app/pages/template/view/text_boxes.tsx'
import { openTemplateTextEditor } from '#app/routers/template_pages.ts'
import { loadedFonts } from '#app/utils/font_res_manager.ts'
import { getString } from '#app/utils/tovi_localizations.ts'
import type { EditableTextInfo } from '#proto/gen/template_pb.js'
import { useDarkTop } from '#toolkit/dark_top.ts'
import { useRoute } from '#toolkit/navigator/use_route.ts'
import { useNotifier } from '#toolkit/notifier.ts'
import { unawaited } from '#toolkit/unawaited.ts'
import { usePictureAddress } from '#toolkit/use_picture_address.ts'

/**
 * The project is required in practice, although its type is optional: the page throws without it.
 * Missing pictures are allowed and give a page with an empty row.
 */
interface PreviewEditTextPageProps {
  project?: ProjectBloc
  pictures?: readonly TextPicture[]
}

export default function PreviewEditTextPage({ project, pictures = [] }: PreviewEditTextPageProps) {
  if (!project) throw new Error('There are no texts to change')
  const { close } = useRoute()
  useDarkTop()
  const { width, height, editableTexts } = useNotifier(project.model)
  // The pictures that the page is opened with are only the first state. Later ones come from
  // `textPictures`, after a font has loaded or a text has changed.
  const [shown, setShown] = useState(pictures)
  const [index, setIndex] = useState(0)
  // Undefined if there are no pictures. Then there is no address, and no text has a matching
  // `timeStamp`, so the stage has no boxes.
  const current = shown[index]
  const address = usePictureAddress(current?.picture)

  // Pictures drawn before a font arrived show their texts in another one, so all are drawn again.
  // The effect returns what `listen` gives, which ends the listening when the page closes.
  useEffect(() => {
    const draw = async () => setShown(await textPictures(project))
    return loadedFonts.listen(() => unawaited(draw(), 'showing texts in their font'))
  }, [project])

  async function edit({ editTextId }: EditableTextInfo) {
    // The check at the top of the page does not narrow `project` within a hoisted function, hence
    // the second one. A text without an entry in `textInfos` cannot be edited, and the tap does
    // nothing.
    const info = project && findText(project.textInfos, editTextId)
    if (!info) return
    await openTemplateTextEditor(info, async (changed) => {
      // The change must have ended before the pictures are drawn, or they would still show the old
      // text.
      await project.changeText(changed)
      // The changed text may be visible in other pictures, too.
      setShown(await textPictures(project))
    })
  }

  return (
    <div className={styles.page}>
      <div className={styles.backdrop}>{address && <img src={address} alt="" />}</div>
      <div className={styles.stage}>
        <TextBoxes
          picture={address}
          width={width}
          height={height}
          texts={editableTexts.filter(({ timeStamp }) => timeStamp === current?.time)}
          onTap={(text) => unawaited(edit(text), 'editing a text')}
        />
      </div>
      <p className={styles.tip}>{getString('vela_mv_edit_tip')}</p>
      <div className={styles.pictures}>
        {shown.map((each, place) => (
          <PictureButton
            key={each.time}
            {...each}
            place={place}
            isShown={place === index}
            onTap={() => setIndex(place)}
          />
        ))}
      </div>
      <div className={styles.bar}>
        <PMPressButton
          className={styles.done}
          width={60}
          height={30}
          backColor="var(--color-blue)"
          borderRadius={15}
          onPressed={close}
        >
          {getString('vela_text_tail_complete')}
        </PMPressButton>
      </div>
    </div>
  )
}

interface PictureButtonProps extends TextPicture {
  /**
   * Counts from 0, while the label that is read out counts from 1: place 0 is called 画面 1.
   */
  place: number
  isShown: boolean
  onTap: () => void
}

/**
 * A component of its own, since each picture needs its own call of the `usePictureAddress` hook,
 * which must not be called in a loop over a changing list. Until there is an address, the button
 * is empty but can already be tapped.
 */
function PictureButton({ picture, place, isShown, onTap }: PictureButtonProps) {
  const address = usePictureAddress(picture)
  return (
    <button
      type="button"
      className={styles.picture}
      aria-label={`画面 ${place + 1}`}
      aria-current={isShown}
      onClick={onTap}
    >
      {address && <img src={address} alt="" />}
    </button>
  )
}

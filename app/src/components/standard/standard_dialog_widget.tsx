/**
 * The standard questions: an alert in the middle of the screen, and a sheet of actions at its lower
 * end. Each closes first and then runs what was chosen, which may well open the next one.
 */

import { takeFocus, YYDialog, YYDialogRow } from '#app/components/dialog/vela_custom_dialog.tsx'
import type { PMWidgetColorStyle } from '#app/components/standard/color_style.ts'
import { PMDialogButton } from '#app/components/standard/standard_button_widget.tsx'
import styles from '#app/components/standard/standard_dialog_widget.module.css'
import { PMHDivider, PMVDivider } from '#app/components/standard/standard_divider_widget.tsx'
import { WholeWords } from '#app/components/standard/whole_words.tsx'
import { overlays } from '#toolkit/overlays.tsx'

const barrier = 'rgb(0 0 0 / 50%)'

interface AlertDialog {
  title: string
  content?: string | undefined
  rightTitle: string
  rightAction?: (() => void) | undefined
  /** The title of the left button, which is missing if there is none. */
  leftTitle?: string | undefined
  leftAction?: (() => void) | undefined
}

export function showAlertDialog(alert: AlertDialog): void {
  const { title, content, rightTitle, rightAction, leftTitle, leftAction } = alert
  overlays.open(
    ({ close }) => {
      const closeAndRun = (action?: () => void) => () => {
        close()
        action?.()
      }
      return (
        <YYDialog label={title} borderRadius={12}>
          {content ? (
            <>
              <h2 className={styles.title}>
                <WholeWords text={title} />
              </h2>
              <div className={styles.content}>
                <p>{content}</p>
              </div>
            </>
          ) : (
            <h2 className={styles.titleAlone}>
              <WholeWords text={title} />
            </h2>
          )}
          <PMHDivider />
          <YYDialogRow>
            {leftTitle && (
              <>
                <PMDialogButton
                  height={49}
                  title={leftTitle}
                  color="var(--color-text-secondary)"
                  onPressed={closeAndRun(leftAction)}
                />
                <PMVDivider />
              </>
            )}
            <PMDialogButton
              height={49}
              title={rightTitle}
              color="var(--color-blue)"
              onPressed={closeAndRun(rightAction)}
            />
          </YYDialogRow>
        </YYDialog>
      )
    },
    { barrier, closesOnTapBeside: false },
  )
}

interface BottomDialog {
  title?: string
  actionTitles: readonly string[]
  /** Takes the position of the chosen action, or -1 for "取消". A tap beside the sheet is silent. */
  actionTap?: ((index: number) => void) | undefined
  /** The colours of the actions. By default the first action is highlighted. */
  actionColors?: readonly string[]
  colorStyle?: PMWidgetColorStyle
  /** Runs after `actionTap`, and not for "取消". */
  dismissCallBack?: ((index: number) => void) | undefined
  /** Shows the first action in blue. */
  isWarningAction?: boolean
}

export function showBottomDialog({
  title = '',
  actionTitles,
  actionTap,
  actionColors,
  colorStyle = 'Black',
  dismissCallBack,
  isWarningAction = false,
}: BottomDialog): void {
  const firstColor = isWarningAction ? 'var(--color-blue)' : 'var(--color-text)'
  const colors =
    actionColors ??
    actionTitles.map((_, index) => (index === 0 ? firstColor : 'var(--color-text-muted)'))

  overlays.open(
    ({ close }) => (
      <div
        ref={takeFocus}
        className={styles.sheet}
        role="dialog"
        aria-modal
        aria-label={title || '更多操作'}
        tabIndex={-1}
        data-color-style={colorStyle}
      >
        {title && <h2 className={styles.sheetTitle}>{title}</h2>}
        {actionTitles.map((actionTitle, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: titles may repeat, and the list never changes.
          <div key={index} className={styles.action}>
            <PMDialogButton
              height={60}
              title={actionTitle}
              color={colors[index] ?? firstColor}
              onPressed={() => {
                close()
                actionTap?.(index)
                dismissCallBack?.(index)
              }}
            />
          </div>
        ))}
        <div className={styles.cancel}>
          <PMDialogButton
            height={60}
            title="取消"
            color="var(--color-text)"
            onPressed={() => {
              close()
              actionTap?.(-1)
            }}
          />
        </div>
      </div>
    ),
    { barrier, from: { transform: 'translateY(100%)' } },
  )
}

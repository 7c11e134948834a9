/** Buttons that darken a little under a finger. */

import type { ReactNode } from 'react'
import type { PMWidgetColorStyle } from '#app/components/standard/color_style.ts'
import styles from '#app/components/standard/standard_button_widget.module.css'
import { WholeWords } from '#app/components/standard/whole_words.tsx'

interface PMPressButtonProps {
  children: ReactNode
  onPressed?: (() => void) | undefined
  width?: number | undefined
  height?: number | undefined
  backColor?: string | undefined
  borderRadius?: number
  disable?: boolean
  /** A translucent colour over the background while the button is pressed. */
  pressedColor?: string
  className?: string | undefined
}

export function PMPressButton({
  children,
  onPressed,
  width,
  height,
  backColor,
  borderRadius,
  disable = false,
  pressedColor = '#000',
  className = '',
}: PMPressButtonProps) {
  return (
    <button
      type="button"
      className={`${styles.press} ${className}`}
      style={{ width, height, borderRadius, background: backColor }}
      disabled={disable}
      onClick={() => onPressed?.()}
    >
      <span className={styles.tint} style={{ background: pressedColor }} />
      {children}
    </button>
  )
}

/**
 * Named as the UI gallery shows them (红色, 白色). "Red" stands for the filled style, not for its colour:
 * that is blue on light screens and cyan on dark ones.
 */
export type PMButtonColorStyle = 'Red' | 'White'

interface PMActionButtonProps {
  height: number
  title: string
  colorStyle?: PMButtonColorStyle
  /** The look of the screen that it lies on. */
  contentStyle?: PMWidgetColorStyle
  disable?: boolean
  fontSize?: number
  fontWeight?: number
  onPressed?: (() => void) | undefined
  /** By default the button fills the width of its parent. */
  width?: number | undefined
}

export function PMActionButton({
  height,
  title,
  colorStyle = 'Red',
  contentStyle = 'White',
  disable = false,
  fontSize = 12,
  fontWeight = 500,
  onPressed,
  width,
}: PMActionButtonProps) {
  const fill = contentStyle === 'Black' ? 'var(--color-cyan)' : 'var(--color-blue)'
  return (
    <PMPressButton
      className={`${styles.action} ${colorStyle === 'Red' ? styles.filled : styles.outlined}`}
      backColor={colorStyle === 'Red' ? fill : '#fff'}
      borderRadius={height / 2}
      width={width}
      height={height}
      disable={disable}
      onPressed={onPressed}
    >
      <span style={{ fontSize, fontWeight }}>{title}</span>
    </PMPressButton>
  )
}

interface PMDialogButtonProps {
  height: number
  title: string
  color: string
  onPressed: () => void
}

/** A button in the bottom row of a dialog, which the buttons share evenly. */
export function PMDialogButton({ height, title, color, onPressed }: PMDialogButtonProps) {
  return (
    <PMPressButton className={styles.dialog} onPressed={onPressed}>
      <span className={styles.dialogTitle} style={{ minHeight: height, color }}>
        <WholeWords text={title} />
      </span>
    </PMPressButton>
  )
}

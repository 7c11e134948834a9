/** Numbers and labels on one line, without spare space above and below the letters. */

import type { CSSProperties, ReactNode } from 'react'
import styles from '#app/widgets/text_wrapper.module.css'

interface TextWrapperProps {
  children: ReactNode
  className?: string | undefined
  style?: CSSProperties | undefined
}

export function TextWrapper({ children, className = '', style }: TextWrapperProps) {
  return (
    <span className={`${styles.text} ${className}`} style={style}>
      {children}
    </span>
  )
}

/** Several texts side by side, on one baseline. */
export function TextRow({ children }: { children: ReactNode }) {
  return <span className={styles.row}>{children}</span>
}

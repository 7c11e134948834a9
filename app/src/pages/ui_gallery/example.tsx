import type { ReactNode } from 'react'
import type { PMWidgetColorStyle } from '#app/components/standard/color_style.ts'
import styles from '#app/pages/ui_gallery/example.module.css'

interface ExampleProps {
  title: string
  colorStyle?: PMWidgetColorStyle
  /** Whether the component needs the full width of the screen. */
  isWide?: boolean
  children: ReactNode
}

/** One state of a component, with its name. */
export function Example({ title, colorStyle = 'White', isWide = false, children }: ExampleProps) {
  return (
    <section className={styles.example} data-color-style={colorStyle}>
      <h3>{title}</h3>
      <div className={isWide ? '' : styles.content}>{children}</div>
    </section>
  )
}

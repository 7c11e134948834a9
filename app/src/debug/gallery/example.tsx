/*
 * Frames one state of a component for the gallery: a heading above the children it is given, in a
 * section whose data-color-style attribute carries the colour style for style rules to select on.
 */
import type { ReactNode } from 'react'
import type { PMWidgetColorStyle } from '#app/components/standard/color_style.ts'
import styles from '#app/debug/gallery/gallery.module.css'

interface ExampleProps {
  title: string
  colorStyle?: PMWidgetColorStyle
  children: ReactNode
}

/** One state of a component, with its name. */
export function Example({ title, colorStyle = 'White', children }: ExampleProps) {
  return (
    <section className={styles.example} data-color-style={colorStyle}>
      <h3>{title}</h3>
      {children}
    </section>
  )
}

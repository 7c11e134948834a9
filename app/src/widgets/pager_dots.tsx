import styles from '#app/widgets/pager_dots.module.css'
import { useNotifier } from '#toolkit/notifier.ts'
import type { Pager } from '#toolkit/pager.ts'

interface PagerDotsProps {
  readonly pager: Pager
  readonly count: number
  /** A class that places the dots. It may also set the custom properties of their styles. */
  readonly className?: string | undefined
}

/** A dot for each page of a pager, with the current one marked. */
export function PagerDots({ pager, count, className = '' }: PagerDotsProps) {
  const page = useNotifier(pager.page)
  return (
    <div className={`${styles.dots} ${className}`}>
      {Array.from({ length: count }, (_, dot) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: dots differ only by their position
        <span key={dot} data-current={dot === page || undefined} />
      ))}
    </div>
  )
}

import styles from '#app/widgets/pager_dots.module.css'
import { useNotifier } from '#toolkit/notifier.ts'
import type { Pager } from '#toolkit/pager.ts'

interface PagerDotsProps {
  readonly pager: Pager
  readonly count: number
  /** Its class places the dots, and may set all that their styles begin with. */
  readonly className?: string | undefined
}

/** Tells how many pages there are, and which of them is shown. */
export function PagerDots({ pager, count, className = '' }: PagerDotsProps) {
  const page = useNotifier(pager.page)
  return (
    <div className={`${styles.dots} ${className}`}>
      {Array.from({ length: count }, (_, dot) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: a dot is its place
        <span key={dot} data-current={dot === page || undefined} />
      ))}
    </div>
  )
}

import { useEffect, useState } from 'react'
import styles from '#app/pages/afflatus/widget/tips_bubble.module.css'

const shownTime = 3000

/** A sign that explains something in a bubble, which goes by itself. */
export function TipsBubble({ text }: { text: string }) {
  const [isOpen, setOpen] = useState(false)
  useEffect(() => {
    if (!isOpen) return
    const timer = setTimeout(() => setOpen(false), shownTime)
    return () => clearTimeout(timer)
  }, [isOpen])
  return (
    <div className={styles.place}>
      <button type="button" aria-label="提示" onClick={() => setOpen(!isOpen)}>
        <img src="assets/images/ios3x_ic_tips@3x.png" alt="" width={23} height={23} />
      </button>
      {isOpen && <output className={styles.bubble}>{text}</output>}
    </div>
  )
}

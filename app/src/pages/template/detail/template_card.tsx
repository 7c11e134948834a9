/**
 * A template's preview film. It plays in the middle of the pager, and is smaller and paler beside
 * it.
 */

import { useEffect, useLayoutEffect, useRef, useState } from 'react'
import type { MvInfo } from '#app/model/mv_info.ts'
import { UsageBadge } from '#app/pages/creation/widget/usage_badge.tsx'
import styles from '#app/pages/template/detail/template_card.module.css'
import { TagWidget } from '#app/pages/template/detail/template_tag_widget.tsx'
import { BQVideoPlayerUIController, VideoPlayerWidget } from '#packages/bq_video_player_ui/index.ts'
import { VyImage } from '#packages/plumo_image/index.ts'
import { useNotifier } from '#toolkit/notifier.ts'
import type { Pager } from '#toolkit/pager.ts'

interface TemplateCardProps {
  template: MvInfo
  index: number
  pager: Pager
  width: number
}

export function TemplateCard({ template, index, pager, width }: TemplateCardProps) {
  // Only the card at rest mounts the film. The others show their cover, which also stays beneath
  // the film.
  const isAtRest = useNotifier(pager.settled) === index
  const card = useRef<HTMLDivElement>(null)
  // Writes the style straight to the element, so a swipe needs no render for each position. As a
  // layout effect it runs before the first paint, and a card at the side does not flash at full
  // size.
  useLayoutEffect(() => {
    const onPosition = (position: number) => {
      // In pages, with fractions during a swipe. Beyond 2, the look no longer changes.
      const distance = Math.min(2, Math.abs(position - index))
      if (!card.current) return
      // Only the height shrinks: 1 in the middle, 0.935 halfway, 0.87 one page away and 0.74 from
      // two pages on.
      card.current.style.scale = `1 ${1 - 0.13 * distance}`
      // Fades sooner than it shrinks: 0.75 halfway, 0.5 one page away, and no paler after that.
      card.current.style.opacity = `${1 - 0.5 * Math.min(1, distance)}`
    }
    // Sets the look for the current position; the listener takes care of later ones.
    onPosition(pager.position.value)
    return pager.position.listen(onPosition)
  }, [pager, index])

  const { coverUrl, videoUrl, recentUsage } = template
  return (
    <div className={styles.place}>
      <div ref={card} className={styles.card} style={{ width }}>
        {coverUrl && <VyImage className={styles.cover} src={coverUrl} />}
        {isAtRest && videoUrl && <Preview videoUrl={videoUrl} coverUrl={coverUrl} />}
        <UsageBadge count={recentUsage} inset={10} />
        <TagWidget template={template} />
      </div>
      <img className={styles.shadow} src="assets/images/mv_item_bottom_shadow.png" alt="" />
    </div>
  )
}

/**
 * Mounted when its card comes to rest and unmounted when another one does, so each visit has its
 * own controller and starts from the beginning.
 */
function Preview({ videoUrl, coverUrl }: { videoUrl: string; coverUrl: string | null }) {
  const [controller] = useState(
    () => new BQVideoPlayerUIController({ autoStart: true, loop: true }),
  )
  // Stops the film when the card is no longer at rest or leaves the page.
  useEffect(() => () => controller.stopVideo({ resetPosition: true }), [controller])
  return (
    <div className={styles.film}>
      <VideoPlayerWidget
        controller={controller}
        videoInfo={{ videoId: videoUrl, videoUrl, coverUrl }}
        config={{ fit: 'fill', bottomBarBuilder: () => null }}
      />
    </div>
  )
}

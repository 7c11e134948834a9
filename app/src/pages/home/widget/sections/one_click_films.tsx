/** Samples of films that the app has made of a few photos and clips. */

import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import { LoggerElementObserver } from '#app/logger/logger_element_observer.tsx'
import type { OneClickMovie } from '#app/model/feed_movie.ts'
import { CardStrip } from '#app/pages/home/widget/card_strip.tsx'
import { CoverCard } from '#app/pages/home/widget/sections/cover_card.tsx'
import { openMicroMovie } from '#app/routers/open_micro_movie.ts'
import { drawEach } from '#toolkit/draw_each.tsx'

interface OneClickFilmsProps {
  films: readonly OneClickMovie[]
  /**
   * Comes from the section list, where it also records the tap; the strip just passes it on.
   */
  onMore: () => void
}

/**
 * Draws a card for each film, with its name both as the label of the button and as text over the
 * cover.
 */
export const OneClickFilms = ({ films, onMore }: OneClickFilmsProps) => (
  <CardStrip onMore={onMore}>
    {drawEach(films, ({ caseName, coverUrl }, index) => {
      // The name of the film serves as its template id in the records, and is empty if there is
      // none.
      const facts = { index, templateid: caseName ?? '' }
      const open = () => {
        // Only the position is passed on, not the film: the second card calls `openMicroMovie(1)`,
        // while the section's link calls it with 0.
        openMicroMovie(index)
        Logger.addClickEventLog(LogConstant.kActionEasyMovie, facts)
      }
      return (
        <LoggerElementObserver
          element={LogConstant.kActionEasyMovie}
          storageKey={`home_movie_item_${index}`}
          params={facts}
        >
          <CoverCard label={caseName ?? ''} coverUrl={coverUrl} onTap={open}>
            {caseName}
          </CoverCard>
        </LoggerElementObserver>
      )
    })}
  </CardStrip>
)

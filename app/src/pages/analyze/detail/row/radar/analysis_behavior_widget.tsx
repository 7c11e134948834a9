import type { BehaviorGroup } from '#app/model/radar_behavior_data.ts'
import styles from '#app/pages/analyze/detail/row/radar/analysis_behavior_widget.module.css'
import { TextRow, TextWrapper } from '#app/widgets/text_wrapper.tsx'
import { drawEach } from '#toolkit/draw_each.tsx'

/** A list of the ad's scores for a group of behaviours. */
export const AnalysisBehaviorWidget = ({ group }: { group: BehaviorGroup }) => (
  <section className={styles.group}>
    <h3>{group.behaviorGroupName}</h3>
    <ul>
      {drawEach(group.behaviorInfos, ({ behaviorName, score }) => (
        <li>
          <TextRow>
            <TextWrapper className={styles.name}>{behaviorName}</TextWrapper>
            <TextWrapper className={styles.score}>{Math.round(score)}</TextWrapper>
          </TextRow>
        </li>
      ))}
    </ul>
  </section>
)

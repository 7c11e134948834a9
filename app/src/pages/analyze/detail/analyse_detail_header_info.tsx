/** The ad's cover, id, account and industry. A tap on the cover plays the ad. */

import type { AnalyseDetailInfoModel } from '#app/model/analyse_model.ts'
import styles from '#app/pages/analyze/detail/analyse_detail_header_info.module.css'
import { appNavigator } from '#app/routers/app_navigator.ts'
import { imgNoX } from '#app/utils/asset_utils.ts'
import { VyImage } from '#packages/plumo_image/index.ts'
import { unawaited } from '#toolkit/unawaited.ts'

interface AnalyseDetailHeaderInfoProps {
  infoModel: AnalyseDetailInfoModel
  accountName: string
}

/**
 * The account's name comes from the caller; all else is read from the model. `industryOf` and
 * `Cover` are defined further down, which works because they are used only when rendering.
 */
export const AnalyseDetailHeaderInfo = ({
  infoModel,
  accountName,
}: AnalyseDetailHeaderInfoProps) => (
  <div className={styles.header}>
    <Cover {...infoModel} />
    <div className={styles.facts}>
      <p>
        <span>素材ID:</span>
        <b>{infoModel.photoId}</b>
        <small>{infoModel.createTime}</small>
      </p>
      <p>
        <span>广告账户:</span>
        <b>{accountName}</b>
      </p>
      <p>
        <small>{infoModel.produceType}</small>
        <small>{industryOf(infoModel)}</small>
      </p>
    </div>
  </div>
)

/**
 * Missing or empty names are left out before joining, so a single name has no slash: '游戏' alone
 * stays '游戏', and no names give an empty text.
 */
const industryOf = ({ firstIndustryName, secondIndustryName }: AnalyseDetailInfoModel) =>
  [firstIndustryName, secondIndustryName].filter(Boolean).join('/')

function Cover({ photoId, videoUrl, coverUrl, sourceType }: AnalyseDetailInfoModel) {
  const play = () => {
    // The player's page gets a value for each field: an empty text for a missing address, and 0
    // for a missing id.
    const video = { videoUrl: videoUrl ?? '', coverUrl: coverUrl ?? '', photoId: photoId ?? 0n }
    unawaited(appNavigator.pushNamed('plumo://dock/commonVideoPlayPage', video), 'playing an ad')
  }
  // The button keeps its label and play icon even without a cover.
  return (
    <button type="button" className={styles.cover} aria-label="播放" onClick={play}>
      {coverUrl && <VyImage src={coverUrl} />}
      {sourceType && <span className={styles.source}>{sourceType}</span>}
      <img src={imgNoX('analyse_detail_play_btn')} alt="" width={24} height={24} />
    </button>
  )
}

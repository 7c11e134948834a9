import { useState } from 'react'
import { PMActionButton } from '#app/components/standard/standard_button_widget.tsx'
import { PMLoadingWidget } from '#app/components/standard/standard_loading_widget.tsx'
import { PMProgressWidget } from '#app/components/standard/standard_progress_widget.tsx'
import { PMSearchBar } from '#app/components/standard/standard_search_widget.tsx'
import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import { Example } from '#app/pages/ui_gallery/example.tsx'
import styles from '#app/pages/ui_gallery/sections/small_parts.module.css'
import { CommonBottomActionDialog } from '#app/widgets/bottom_action_dialog_widget.tsx'
import { TextRow, TextWrapper } from '#app/widgets/text_wrapper.tsx'
import { LoadingView, NoMoreDataView, ViewStateEmpty } from '#app/widgets/view_state_widget.tsx'

export default function SmallParts() {
  const [percent, setPercent] = useState(0.3)
  return (
    <>
      <Example title="PMSearchBar" isWide>
        <PMSearchBar text="" />
        <PMSearchBar text="游戏" onCancel={() => showQToast('清除')} />
      </Example>
      <Example title="PMLoadingWidget, LoadingView">
        <div className={styles.row}>
          <PMLoadingWidget color="var(--color-text)" />
          <LoadingView />
        </div>
      </Example>
      <Example title="PMProgressWidget" colorStyle="Black">
        <div className={styles.row}>
          <PMProgressWidget
            backColor="#fff"
            progressColor="var(--color-accent)"
            radius={20}
            lineWidth={3}
            percent={percent}
          />
          <PMActionButton
            height={26}
            width={52}
            title="+ 0.3"
            contentStyle="Black"
            onPressed={() => setPercent(percent + 0.3)}
          />
        </div>
      </Example>
      <Example title="TextRow">
        <TextRow>
          <TextWrapper style={{ color: 'var(--color-text-muted)', fontSize: 12 }}>
            3秒播放率
          </TextWrapper>
          <TextWrapper style={{ fontFamily: 'var(--font-numbers)', fontSize: 12 }}>
            72.5%
          </TextWrapper>
        </TextRow>
      </Example>
      <Example title="CommonBottomActionDialog" isWide>
        <CommonBottomActionDialog height={136} title="音量" onConfirm={() => showQToast('确定')}>
          <p className={styles.content}>content</p>
        </CommonBottomActionDialog>
      </Example>
      <Example title="NoMoreDataView">
        <NoMoreDataView margin="0" />
      </Example>
      <Example title="ViewStateEmpty">
        <ViewStateEmpty />
      </Example>
    </>
  )
}

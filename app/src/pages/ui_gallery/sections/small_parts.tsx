/*
 * Lines up small widgets with fixed props, among them search bars, a loading view, a text row and
 * a bottom panel. The page holds no state, so the callbacks do no more than show a toast.
 */
import { PMPressButton } from '#app/components/standard/standard_button_widget.tsx'
import { PMSearchBar } from '#app/components/standard/standard_search_widget.tsx'
import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import { Example } from '#app/pages/ui_gallery/example.tsx'
import styles from '#app/pages/ui_gallery/sections/small_parts.module.css'
import { CommonBottomActionDialog } from '#app/pages/video_editor/panel_parts/bottom_action_dialog_widget.tsx'
import { TextRow, TextWrapper } from '#app/widgets/text_wrapper.tsx'
import { LoadingView, NoMoreDataView, ViewStateEmpty } from '#app/widgets/view_state_widget.tsx'

/**
 * The search texts are constants: cancelling the second bar shows a toast, but the page goes on
 * passing '游戏'. PMPressButton draws its children and takes no title, so the label sets its own
 * colour and size. Both texts in TextRow are 12 pixels high but use different fonts, which makes
 * their alignment visible. LoadingView and ViewStateEmpty get no props and so show their defaults.
 */
export default function SmallParts() {
  return (
    <>
      <Example title="PMSearchBar" isWide>
        <PMSearchBar text="" />
        <PMSearchBar text="游戏" onCancel={() => showQToast('清除')} />
      </Example>
      <Example title="PMPressButton">
        <PMPressButton
          height={20}
          width={36}
          borderRadius={10}
          backColor="var(--color-blue)"
          pressedColor="#fff"
          onPressed={() => showQToast('按钮点击了')}
        >
          <span style={{ color: '#fff', fontSize: 10 }}>7天</span>
        </PMPressButton>
      </Example>
      <Example title="LoadingView">
        <LoadingView />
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

/*
 * Shows a live picture of the phone's screen, with buttons for pictures and films. The recording
 * state comes from the phone and is read again after each start or stop, while a local counter
 * tells the list of recordings when a new file exists. The live picture runs on its own: it starts
 * when there is a connection and the browser tab is visible, and is torn down when either changes.
 */
import { useEffect, useState, useSyncExternalStore } from 'react'
import { messageOf, post, withToken } from '#debug_page/connection/calls.ts'
import { live } from '#debug_page/connection/live.ts'
import { useReply } from '#debug_page/connection/use_reply.ts'
import { useValue } from '#debug_page/connection/value.ts'
import { Button } from '#debug_page/parts/button.tsx'
import { Empty, Loaded } from '#debug_page/parts/empty.tsx'
import layout from '#debug_page/parts/layout.module.css'
import { tell } from '#debug_page/parts/notices.tsx'
import { Recordings } from '#debug_page/views/screen/recordings.tsx'
import styles from '#debug_page/views/screen/screen_view.module.css'
import type { ScreenState } from '#packages/q_debug_tools/contract.ts'

const calls = '/api/screenrecorder'

/** The tool that shows the phone's screen, and stores pictures and films of it. */
export function ScreenView() {
  const state = useReply<ScreenState>(`${calls}/state`)
  const [saved, setSaved] = useState(0)
  const isRecording = state.data?.recording ?? false
  const takePicture = async () => {
    await post(`${calls}/takeCapture`)
    setSaved((before) => before + 1)
    tell('截图已保存')
  }
  const record = async () => {
    // The flag keeps its value from the render in which the button was pressed, even after the
    // reload below. The last line therefore counts a file after a stop, but not after a start.
    await post(`${calls}/${isRecording ? 'stopRecordToFile' : 'startRecordToFile'}`)
    await state.reload()
    if (isRecording) setSaved((before) => before + 1)
  }
  return (
    <div className={layout.tool}>
      <div className={layout.bar}>
        <Button icon="camera" onPress={takePicture}>
          截图
        </Button>
        <Button
          icon={isRecording ? 'stop' : 'record'}
          {...(isRecording && { kind: 'danger' })}
          isDisabled={!state.data}
          onPress={record}
        >
          {isRecording ? '停止录屏' : '录屏'}
        </Button>
        {isRecording && <RecordingTime />}
      </div>
      <div className={layout.columns}>
        <LiveScreen />
        {state.data && <Recordings folder={state.data.dir.replace(/\/$/, '')} saved={saved} />}
      </div>
    </div>
  )
}

/** The live picture. Loading it makes the app draw itself, which slows it down. */
function LiveScreen() {
  const { count, state } = useValue(live)
  const isWatched = useSyncExternalStore(followVisibility, () => !document.hidden)
  const [tries, setTries] = useState(0)
  const [address, setAddress] = useState<string | null>(null)
  const [failure, setFailure] = useState<string | null>(null)
  const [isMoving, setMoving] = useState(false)
  // Starts a preview for each new connection, retry or return to the tab. The address contains
  // both numbers, so a retry goes from '2-0' to '2-1' and the browser sees a new source.
  useEffect(() => {
    // Cleared by the cleanup, so that an answer to an outdated start sets neither an address nor a
    // failure.
    let isWanted = count > 0 && isWatched
    const start = async () => {
      try {
        // The address is set only after this call has succeeded, so the image does not ask for a
        // stream before the start.
        await post(`${calls}/startPreview`)
        if (isWanted) setAddress(withToken(`${calls}/previewcgi/${count}-${tries}`))
      } catch (error) {
        if (isWanted) setFailure(messageOf(error))
      }
    }
    if (isWanted) void start()
    return () => {
      isWanted = false
      setAddress(null)
      setFailure(null)
      setMoving(false)
    }
  }, [count, tries, isWatched])
  // The image element exists before its first frame but stays hidden until then, and is hidden
  // again while the connection is not open.
  const isShown = isMoving && state === 'open'
  const fail = () => {
    setAddress(null)
    setFailure('收不到手机的画面')
  }
  // Builds a reply by hand, so that Loaded can treat the stream like an ordinary call. Its reload
  // raises the number of tries, which runs the effect again.
  return (
    <div className={styles.stage}>
      <Loaded reply={{ data: address, failure, reload: async () => setTries(tries + 1) }}>
        {(source) => (
          <>
            {!isShown && <Empty>正在连接屏幕…</Empty>}
            <img
              ref={endStream}
              className={styles.screen}
              hidden={!isShown}
              src={source}
              alt="手机屏幕"
              onLoad={() => setMoving(true)}
              onError={fail}
            />
          </>
        )}
      </Loaded>
    </div>
  )
}

function followVisibility(onChange: () => void): () => void {
  document.addEventListener('visibilitychange', onChange)
  return () => document.removeEventListener('visibilitychange', onChange)
}

/** Ends the stream, which the browser would go on loading for a removed element. */
const endStream = (image: HTMLImageElement) => () => image.removeAttribute('src')

function RecordingTime() {
  // Stays the same while another tool is shown.
  const [start] = useState(() => Date.now())
  const [seconds, setSeconds] = useState(0)
  useEffect(() => {
    // Each tick computes the time from the clock, so late ticks do not add up to an error: 2,600
    // ms after the start gives 2. Four ticks a second keep the number from lagging visibly.
    const timer = setInterval(() => setSeconds(Math.floor((Date.now() - start) / 1_000)), 250)
    return () => clearInterval(timer)
  }, [start])
  return <span className={styles.time}>正在录屏 {seconds} 秒</span>
}

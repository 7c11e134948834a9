/*
 * Renders three SeekBars that differ in range, colours and extras such as sections, a recommended
 * value or a bordered indicator. Each is controlled: its value lives in state here, onValueChanged
 * writes it and the next render hands it back. The title prints the same state, so a change shows
 * in the text and on the bar together.
 */
import { useState } from 'react'
import { Example } from '#app/pages/ui_gallery/example.tsx'
import { SeekBar } from '#app/widgets/seekbar/seekbar.tsx'

export default function SeekBars() {
  // Each starting value lies within the max of its bar: 1 of 4, 40 of 100 and 3000 of 9000.
  // Rounding happens in the titles alone; an intensity of 40.6 reads 41 there while the state and
  // the bar keep 40.6.
  const [speed, setSpeed] = useState(1)
  const [intensity, setIntensity] = useState(40)
  const [time, setTime] = useState(3000)
  return (
    <>
      <Example title={`sectionCount: ${speed.toFixed(2)}`} colorStyle="Black">
        <div style={{ padding: '24px 42px' }}>
          <SeekBar
            label="变速"
            max={4}
            value={speed}
            onValueChanged={setSpeed}
            sectionCount={20}
            progressHeight={1}
            backgroundColor="#505050"
            progressColor="#505050"
            indicatorRadius={8}
            indicatorColor="#e6e6e6"
            tapRangeMinHeight={30}
          />
        </div>
      </Example>
      <Example title={`recommendValue: ${intensity.toFixed()}`} colorStyle="Black">
        <SeekBar
          label="滤镜强度"
          max={100}
          value={intensity}
          onValueChanged={setIntensity}
          recommendValue={60}
          progressHeight={2}
          backgroundColor="#666"
          progressColor="#fff"
          indicatorRadius={10}
          indicatorColor="#e6e6e6"
        />
      </Example>
      <Example title={`indicatorBorderColor: ${time.toFixed()}`} colorStyle="Black">
        <SeekBar
          label="进度"
          max={9000}
          value={time}
          onValueChanged={setTime}
          progressHeight={4}
          backgroundColor="#666"
          progressColor="#007aff"
          indicatorRadius={8}
          indicatorColor="#007aff"
          indicatorBorderColor="#f5f5f5"
        />
      </Example>
    </>
  )
}

import { useState } from 'react'
import { PMActionButton } from '#app/components/standard/standard_button_widget.tsx'
import { PMNavigationBar } from '#app/components/standard/standard_navigation_bar.tsx'
import { Example } from '#app/pages/ui_gallery/example.tsx'
import { QNavigationBar } from '#app/widgets/qnavigationbar_widget.tsx'

const long = '标题特别长的时候会怎么显示呀显示呀显示标题特别长的时候会怎么显示呀'

export default function NavigationBars() {
  const [arrowUp, setArrowUp] = useState(false)
  const save = <PMActionButton height={26} width={48} title="保存" />
  const bars = {
    light: { title: '素材详情', showBottomLine: true },
    'dark, to be closed': { title: '素材详情', colorStyle: 'Black', backStyle: 'Close' },
    'over a video': { title: '素材详情', colorStyle: 'Black', transparent: true },
    'with a button': { title: '素材详情', rightWidget: save },
    'long title': { title: long, rightWidget: save },
    'at the left': { title: long, titleAlign: 'left', rightPadding: 6, rightWidget: save },
    'with an arrow': { title: '账户名称', arrowUp, onArrowTap: setArrowUp },
    'long, with an arrow': { title: long, arrowUp, onArrowTap: setArrowUp },
    'without a way back': { titleWidget: <b>titleWidget</b>, showBack: false },
  } as const
  return (
    <>
      {Object.entries(bars).map(([name, settings]) => (
        <Example key={name} title={`PMNavigationBar: ${name}`} isWide>
          <div style={{ background: 'linear-gradient(90deg, #c96, #69c)' }}>
            <PMNavigationBar ignoreStatusBar {...settings} />
          </div>
        </Example>
      ))}
      <Example title="QNavigationBar: light" isWide>
        <QNavigationBar title="设置" showBorder>
          {null}
        </QNavigationBar>
      </Example>
      <Example title="QNavigationBar: dark" isWide>
        <QNavigationBar
          title="一键大片智能剪辑"
          backgroundColor="#19191e"
          titleColor="#e0e0e0"
          whiteBackIcon
        >
          {null}
        </QNavigationBar>
      </Example>
    </>
  )
}

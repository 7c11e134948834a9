import type { ComponentProps } from 'react'
import { PMActionButton } from '#app/components/standard/standard_button_widget.tsx'

type DemoButtonProps = Omit<ComponentProps<typeof PMActionButton>, 'height'>

/** A button in the width of the page. */
export const DemoButton = (props: DemoButtonProps) => (
  <PMActionButton height={44} colorStyle="White" {...props} />
)

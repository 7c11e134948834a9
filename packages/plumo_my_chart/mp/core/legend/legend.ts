import { ComponentBase } from '#packages/plumo_my_chart/mp/core/axis/component_base.ts'

export type LegendForm = 'NONE' | 'SQUARE' | 'CIRCLE' | 'LINE'
export type LegendHorizontalAlignment = 'LEFT' | 'CENTER' | 'RIGHT'

/** The names of the data sets with their colours, below the content. */
export class Legend extends ComponentBase {
  override yOffset = 3
  horizontalAlignment: LegendHorizontalAlignment = 'LEFT'
  /** Whether the legend lies over the content instead of taking room from it. */
  drawInside = false
  shape: LegendForm = 'SQUARE'
  formSize = 8
  formLineWidth = 3
  formToTextSpace = 5
  /** The space after an entry. */
  xEntrySpace = 6
  /** The space after a form without a name. */
  stackSpace = 3
  /** Moves all entries down. */
  legendMargin = -2
  /** Names data sets without values, too. */
  alwaysDisplayed = false
  entries: readonly LegendEntry[] = []
}

/** One colour of a data set. The last one has its name. */
export interface LegendEntry {
  readonly dataSetIndex: number
  readonly label: string | null
  readonly formColor: string
}

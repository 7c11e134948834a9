/** A picture of the debug tools, given by its file name. */
export const ToolIcon = ({ name, size = 24 }: { name: string; size?: number }) => (
  <img src={`assets/images/debug_tools/${name}.png`} alt="" width={size} height={size} />
)

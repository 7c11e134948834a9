import PlaceholderTab from '#app/pages/placeholder_page.tsx'

export default function IndexPage() {
  return <PlaceholderTab title="首页" />
}

/** Stands where a page is still to come. */
export default function PlaceholderPage({ title }: { title: string }) {
  return <h1>{title}</h1>
}

import { useEffect, useState } from 'react'

/** An address under which a view can show an encoded picture; undefined until there is one. */
export function usePictureAddress(picture: Uint8Array | undefined): string | undefined {
  const [address, setAddress] = useState<string>()
  useEffect(() => {
    if (!picture) return
    const made = URL.createObjectURL(new Blob([new Uint8Array(picture)]))
    setAddress(made)
    return () => URL.revokeObjectURL(made)
  }, [picture])
  return picture && address
}

let isFound: boolean | undefined

/** Whether WebGL runs on a GPU, or in software. */
export function hasGpu(): boolean {
  isFound ??= findGpu()
  return isFound
}

/** Recognises software renderers by their names. */
function findGpu(): boolean {
  const gl = new OffscreenCanvas(1, 1).getContext('webgl2')
  const names = gl?.getExtension('WEBGL_debug_renderer_info')
  const name = names ? String(gl?.getParameter(names.UNMASKED_RENDERER_WEBGL)) : ''
  gl?.getExtension('WEBGL_lose_context')?.loseContext()
  return !/swiftshader|llvmpipe|softpipe|software|basic render/i.test(name)
}

/** Shader programs that draw one quad each, with uniforms by their names. */

export type Value = number | boolean | readonly number[] | WebGLTexture

export interface Program {
  /** Draws into the bound framebuffer. Uniforms that are left out keep their values. */
  draw(values: Readonly<Record<string, Value>>): void
}

/**
 * Every vertex shader gets the corners of the unit square as "corner". Returns while the driver is
 * still compiling: only the first `draw` waits for that.
 */
export function makeProgram(gl: WebGL2RenderingContext, vertex: string, fragment: string): Program {
  const program = gl.createProgram()
  for (const [type, source] of [
    [gl.VERTEX_SHADER, vertex],
    [gl.FRAGMENT_SHADER, fragment],
  ] as const) {
    const shader = gl.createShader(type) as WebGLShader
    gl.shaderSource(shader, source)
    gl.compileShader(shader)
    gl.attachShader(program, shader)
    gl.deleteShader(shader)
  }
  gl.bindAttribLocation(program, 0, 'corner')
  gl.linkProgram(program)
  let setters: ReturnType<typeof settersOf> | null = null
  return {
    draw(values) {
      if (!setters) {
        assertLinked(gl, program)
        setters = settersOf(gl, program)
      }
      // biome-ignore lint/correctness/useHookAtTopLevel: it belongs to WebGL, not to React
      gl.useProgram(program)
      for (const [name, value] of Object.entries(values)) setters.get(name)?.(value)
      gl.drawArrays(gl.TRIANGLE_STRIP, 0, 4)
    },
  }
}

function assertLinked(gl: WebGL2RenderingContext, program: WebGLProgram): void {
  if (gl.getProgramParameter(program, gl.LINK_STATUS) || gl.isContextLost()) return
  const logs = gl.getAttachedShaders(program)?.map((shader) => gl.getShaderInfoLog(shader))
  throw new Error(`a shader is wrong: ${logs?.join(' ')} ${gl.getProgramInfoLog(program)}`)
}

function settersOf(gl: WebGL2RenderingContext, program: WebGLProgram) {
  const setters = new Map<string, (value: Value) => void>()
  let units = 0
  const count = gl.getProgramParameter(program, gl.ACTIVE_UNIFORMS) ?? 0
  for (let index = 0; index < count; index++) {
    const { name, type } = gl.getActiveUniform(program, index) as WebGLActiveInfo
    const place = gl.getUniformLocation(program, name)
    const isTexture = type === gl.SAMPLER_2D || type === gl.SAMPLER_2D_ARRAY
    const unit = isTexture ? units++ : 0
    const bind = (target: number) => (value: Value) => {
      gl.activeTexture(gl.TEXTURE0 + unit)
      gl.bindTexture(target, value as WebGLTexture)
      gl.uniform1i(place, unit)
    }
    const set: Readonly<Record<number, (value: Value) => void>> = {
      [gl.FLOAT]: (value) => gl.uniform1f(place, value as number),
      [gl.INT]: (value) => gl.uniform1i(place, value as number),
      [gl.BOOL]: (value) => gl.uniform1i(place, Number(value)),
      [gl.FLOAT_VEC2]: (value) => gl.uniform2fv(place, value as number[]),
      [gl.INT_VEC2]: (value) => gl.uniform2iv(place, value as number[]),
      [gl.FLOAT_VEC3]: (value) => gl.uniform3fv(place, value as number[]),
      [gl.FLOAT_VEC4]: (value) => gl.uniform4fv(place, value as number[]),
      [gl.FLOAT_MAT3]: (value) => gl.uniformMatrix3fv(place, false, value as number[]),
      [gl.SAMPLER_2D]: bind(gl.TEXTURE_2D),
      [gl.SAMPLER_2D_ARRAY]: bind(gl.TEXTURE_2D_ARRAY),
    }
    const setter = set[type]
    if (setter) setters.set(name, setter)
  }
  return setters
}

/** Sets up the vertex buffer of the unit square, and alpha blending. */
export function prepareContext(gl: WebGL2RenderingContext): void {
  gl.bindBuffer(gl.ARRAY_BUFFER, gl.createBuffer())
  gl.bufferData(gl.ARRAY_BUFFER, new Float32Array([0, 0, 1, 0, 0, 1, 1, 1]), gl.STATIC_DRAW)
  gl.enableVertexAttribArray(0)
  gl.vertexAttribPointer(0, 2, gl.FLOAT, false, 0, 0)
  // Premultiplied alpha.
  gl.blendFunc(gl.ONE, gl.ONE_MINUS_SRC_ALPHA)
}

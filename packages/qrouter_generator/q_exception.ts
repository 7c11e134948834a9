/** Why a page has not been opened. */
export class QException extends Error {
  override readonly name = 'QException'

  constructor(
    readonly code: number,
    /** In Chinese, for the user. */
    readonly desc: string,
    message: string,
  ) {
    super(message)
  }

  override toString(): string {
    const { code, desc, message } = this
    return `QException: \n code-${code}; \n desc-${desc}; \n message-${message}`
  }
}

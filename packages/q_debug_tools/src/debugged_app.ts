/** The interface to the app that the tools inspect. The app provides it once, at its start. */

export interface DebuggedApp {
  /** The element that holds all views of the app. */
  readonly root: HTMLElement
  /** Opens a page of the app by its address. */
  readonly pushNamed: (url: string) => Promise<unknown>
}

let introduce: (app: DebuggedApp) => void

/** Resolves when the app's root view is there. */
export const debuggedApp = new Promise<DebuggedApp>((resolve) => {
  introduce = resolve
})

export const introduceApp = (app: DebuggedApp): void => introduce(app)

/**
 * Prints the diagnostic lines of the debug tools and of the app's logger. The log watcher can
 * replace the print function, so callers must not keep a reference to it.
 */

export type DebugPrint = (line: string) => void

let print: DebugPrint = (line) => console.log(line)

export const debugPrint: DebugPrint = (line) => print(line)

/** Returns the previous function. */
export function replaceDebugPrint(next: DebugPrint): DebugPrint {
  const before = print
  print = next
  return before
}

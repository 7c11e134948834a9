/**
 * The diagnostic lines of the debug tools, and of the app's logger. The log watcher replaces the
 * function that prints them; callers look it up for each line.
 */

export type DebugPrint = (line: string) => void

let print: DebugPrint = (line) => console.log(line)

export const debugPrint: DebugPrint = (line) => print(line)

/** Returns the function that has printed until now. */
export function replaceDebugPrint(next: DebugPrint): DebugPrint {
  const before = print
  print = next
  return before
}

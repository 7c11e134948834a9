/** Tools for test builds: what a tester needs to look into the running app, and to change it. */

export { type DebugPrint, debugPrint } from '#packages/q_debug_tools/src/logwatcher/debug_print.ts'
export { WebServer } from '#packages/q_debug_tools/src/webserver/web_server.ts'

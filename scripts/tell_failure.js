/** Loaded into the processes that `npm start` begins: they tell why they fail as it does itself. */

import { tell } from './run.js'

process.on('uncaughtException', (error) => {
  tell(error)
  process.exit(1)
})

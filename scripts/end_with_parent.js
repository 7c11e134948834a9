/** Loaded into the processes that `npm start` begins: none of them outlives it, however it ended. */

process.on('disconnect', () => process.exit())

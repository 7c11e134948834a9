/** Written for audio worklets: importing it registers a processor and gives nothing. */
declare module 'signalsmith-stretch'

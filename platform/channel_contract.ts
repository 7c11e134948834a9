/**
 * The contracts of the named channels. A contract is the channel's name, and its type knows what
 * travels there. The app's package and the host import the same one.
 */

import type { Float64 } from '#platform/standard_codec.ts'

declare const methods: unique symbol
declare const event: unique symbol
declare const content: unique symbol

/**
 * The name of a method channel, with the methods that the host serves there and those that the app
 * serves. A method takes one value at most, in the form in which it travels.
 */
export type MethodContract<HostMethods, AppMethods = object> = string & {
  readonly [methods]: { readonly host: HostMethods; readonly app: AppMethods }
}

export const methodContract = <HostMethods, AppMethods = object>(name: string) =>
  name as MethodContract<HostMethods, AppMethods>

/** The name of an event channel, with the events that the host sends there. */
export type EventContract<Event> = string & { readonly [event]: Event }

export const eventContract = <Event>(name: string) => name as EventContract<Event>

/** The methods of one side, as the other side calls them. */
export type MethodCalls<Methods> = {
  readonly [Name in keyof Methods]: Methods[Name] extends (...values: infer Values) => infer Reply
    ? (...values: Values) => Promise<Received<Awaited<Reply>>>
    : never
}

/** The same calls without an answer. */
export type MethodReports<Methods> = {
  readonly [Name in keyof Methods]: Methods[Name] extends (...values: infer Values) => unknown
    ? (...values: Values) => void
    : never
}

/** The handlers for the methods of one side. */
export type MethodHandlers<Methods> = {
  readonly [Name in keyof Methods]: Methods[Name] extends (...values: infer Values) => infer Reply
    ? (...values: ReceivedList<Values>) => Reply | Promise<Reply>
    : never
}

/** The type after serialization: doubles arrive as plain numbers. */
export type Received<Value> = Value extends Float64
  ? number
  : Value extends string | ArrayBufferView
    ? Value
    : Value extends object
      ? { readonly [Key in keyof Value]: Received<Value[Key]> }
      : Value

export type ReceivedList<Values extends readonly unknown[]> = {
  [Index in keyof Values]: Received<Values[Index]>
}

/** A JSON text, with the type of what it holds. */
export type JsonText<Content> = string & { readonly [content]: Content }

/** An object of functions that take one value each. */
export type Functions<Methods> = { readonly [Name in keyof Methods]: (request: never) => unknown }

export type MethodsWithResult<Methods extends Functions<Methods>> = {
  readonly [Name in keyof Methods]: ReturnType<Methods[Name]> extends void ? never : Name
}[keyof Methods]

/**
 * The methods of a channel on which each request and each result is one JSON text. Where there is no
 * result, a host may answer anything.
 */
export type JsonMethods<Methods extends Functions<Methods>> = {
  readonly [Name in keyof Methods]: (
    request: JsonText<Parameters<Methods[Name]>[0]>,
  ) => Name extends MethodsWithResult<Methods> ? JsonText<ReturnType<Methods[Name]>> : unknown
}

/** The same methods for a caller that does not see the texts. */
export type JsonCalls<Methods extends Functions<Methods>> = {
  readonly [Name in keyof Methods]: (
    request: Parameters<Methods[Name]>[0],
  ) => Promise<ReturnType<Methods[Name]>>
}

export const toJson = <Content>(value: Content) => JSON.stringify(value) as JsonText<Content>
export const fromJson = <Content>(text: JsonText<Content>): Content => JSON.parse(text)

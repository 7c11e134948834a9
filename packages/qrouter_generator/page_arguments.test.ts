/*
 * Checks which page arguments are read, dropped or refused, by running tables of inputs through
 * one set of readers. Null, unknown names and texts that are no number are dropped silently, while
 * values of a wrong type throw.
 */
import { expect, test } from 'vitest'
import {
  choice,
  id,
  integer,
  list,
  object,
  readArguments,
  record,
  text,
  webAddress,
} from '#packages/qrouter_generator/index.ts'

const readers = {
  id: integer,
  photoId: id,
  url: webAddress,
  model: object,
  users: list,
  mode: choice,
  classify: record({ id, name: text }),
}
/**
 * An instance of a class, since `object` has to accept more than plain literals.
 */
const model = new (class Article {})()

// The long ids exceed 9007199254740991, the largest safe integer, so they must become bigints
// without passing through a number, even inside JSON text.
test.each([
  [{}, {}],
  [{ id: null, model: undefined, unknown: 1 }, {}],
  [{ id: '12' }, { id: 12 }],
  [{ id: 7 }, { id: 7 }],
  [{ id: 'x' }, {}],
  [{ photoId: '5190000000000000123' }, { photoId: 5190000000000000123n }],
  [{ photoId: 7n }, { photoId: 7n }],
  [{ photoId: 7 }, { photoId: 7n }],
  [{ photoId: 'x' }, {}],
  [
    { url: 'http://localhost/a b', model, users: [], mode: 'MIX' },
    { url: 'http://localhost/a b', model, users: [], mode: 'MIX' },
  ],
  [{ classify: '{"id":3,"name":"进取","more":1}' }, { classify: { id: 3n, name: '进取' } }],
  [{ classify: '{"id":5190000000000000123}' }, { classify: { id: 5190000000000000123n } }],
  [{ classify: { id: 3 } }, { classify: { id: 3n } }],
])('reads %o', (given, values) => {
  expect(readArguments(given, readers)).toEqual(values)
})

// Compare `id`: the text "x" above counts as absent, but the number 1.5 is an error. A record's
// JSON must hold an object, so "[]" fails too.
test.each([
  { id: 1.5 },
  { url: 'javascript:alert(1)' },
  { model: 'text' },
  { users: {} },
  { classify: '{"id":3.5}' },
  { classify: '[]' },
  { classify: 'no JSON' },
])('refuses %o', (given) => {
  expect(() => readArguments(given, readers)).toThrow()
})

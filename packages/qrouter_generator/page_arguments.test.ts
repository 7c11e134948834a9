import { expect, test } from 'vitest'
import {
  choice,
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
  url: webAddress,
  model: object,
  users: list,
  mode: choice,
  classify: record({ id: integer, name: text }),
}
const model = new (class Article {})()

test.each([
  [{}, {}],
  [{ id: null, model: undefined, unknown: 1 }, {}],
  [{ id: '12' }, { id: 12 }],
  [{ id: 7 }, { id: 7 }],
  [{ id: 'x' }, {}],
  [
    { url: 'http://localhost/a b', model, users: [], mode: 'MIX' },
    { url: 'http://localhost/a b', model, users: [], mode: 'MIX' },
  ],
  [{ classify: '{"id":3,"name":"进取","more":1}' }, { classify: { id: 3, name: '进取' } }],
  [{ classify: { id: 3 } }, { classify: { id: 3 } }],
])('reads %o', (given, values) => {
  expect(readArguments(given, readers)).toEqual(values)
})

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

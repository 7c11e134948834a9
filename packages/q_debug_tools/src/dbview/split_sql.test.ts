import { expect, test } from 'vitest'
import { firstWord, splitSql } from '#packages/q_debug_tools/src/dbview/split_sql.ts'

test.each([
  ['select 1 as a; ; select 2 as b', ['select 1 as a', ' select 2 as b']],
  ['DELETE FROM t /* old; */ WHERE id = 3', ['DELETE FROM t /* old; */ WHERE id = 3']],
  ["insert into t values ('it''s; fine'); x", ["insert into t values ('it''s; fine')", ' x']],
  ['select ";" from [a;b], `c;d`; x', ['select ";" from [a;b], `c;d`', ' x']],
  ['x -- not here; \n; y', ['x -- not here; \n', ' y']],
  [' ;; -- nothing\n/* at all */ ;', []],
  ["select 'open; end", ["select 'open; end"]],
  ['select 4 - 2 / 1; y', ['select 4 - 2 / 1', ' y']],
  [
    'create /**/ temp trigger t after insert on a begin select case 1 when 2 then 3 end; end; y',
    [
      'create /**/ temp trigger t after insert on a begin select case 1 when 2 then 3 end; end',
      ' y',
    ],
  ],
])('statements of %j', (sql, pieces) => {
  expect(splitSql(sql)).toEqual(pieces)
})

test('the first word of a statement is found after any comments', () => {
  expect(firstWord(' -- all\n/* x */ Select 1')).toBe('SELECT')
})

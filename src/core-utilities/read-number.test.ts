import { expect, it } from 'vitest'
import { readNumber } from './read-number'

it.each([
  // Germany and Chile
  ['1.234,5', 1234.5],
  ['-1.234.567', -1_234_567],
  ['1,5', 1.5],
  // Sweden, also with the blanks that its spreadsheets write
  ['1 234,5', 1234.5],
  ['12 500', 12_500],
  ['\u22121\u00a0234\u00a0567,25', -1_234_567.25],
  ['12\u202f500', 12_500],
  // Switzerland
  ["1'234.50", 1234.5],
  ['12’500', 12_500],
  // The United States
  ['1,234.5', 1234.5],
  ['1,500', 1500],
  ['1,234,567', 1_234_567],
  // Decimals, not groups
  ['1.500', 1.5],
  ['0,125', 0.125],
  ['1,2345', 1.2345],
  ['0 500', 0],
  // The number that a text begins with
  ['12 50', 12],
  ['12 5000', 12],
  ['12 500 750 kg', 12],
  ['12\t500', 12],
  ['1,500 kg', 1500],
  ['1,234,5', 1234],
  ['1.234 567', 1.234],
  ['about 5', null],
  ['', null],
])('reads %j as %j', (text, number) => expect(readNumber(text)).toBe(number))

/*
 * Checks the grade lookups and the two number patterns by mapping a few inputs and comparing the
 * whole list of results.
 */
import { expect, test } from 'vitest'
import { QorCommonDefine } from '../common/qor_common_define'
import { DictionaryUtils } from './dictionary_utils'

test('only the dictionary names the incoming classes', () => {
  const codes = ['J00', 'S03', 's03']
  expect(codes.map((text) => DictionaryUtils.getNameByGradeCode(text))).toEqual([
    '新初一',
    '高三',
    '',
  ])
  expect(codes.map((text) => QorCommonDefine.getNameByGradeCode(text))).toEqual(['', '高三', ''])
  // The first 0 is the entry of J00 itself, the last one the fallback for s03, since codes are
  // matched with their case.
  expect(codes.map((text) => DictionaryUtils.getGradeSeq(text))).toEqual([0, 12, 0])
})

test('phone and examinee numbers', () => {
  const phones = ['13800138000', '23800138000', '1380013800', '138001380000', '1380013800 ']
  expect(phones.map((text) => DictionaryUtils.validateMobilePhone(text))).toEqual([
    true,
    false,
    false,
    false,
    false,
  ])
  // The last text ends in a line break: without the m flag `$` matches at the very end alone, so
  // it fails.
  const numbers = ['1234', '123456789012', '123', '1234567890123', '12a4', '1234\n']
  expect(numbers.map((text) => DictionaryUtils.checkStringLength(text))).toEqual([
    true,
    true,
    false,
    false,
    false,
    false,
  ])
})

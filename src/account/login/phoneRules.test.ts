import { expect, test } from 'vitest'
import {
  formatPhoneNumber,
  mobileDigits,
  typedDigits,
  validatePastedCode,
  validatePhoneNumber,
  validateSmsCode,
} from './phoneRules'

test.each([
  ['138', '138'],
  ['1380', '138 0'],
  ['138 0000', '138 0000'],
  ['13800000', '138 0000 0'],
  ['138-0000-0001', '138 0000 0001'],
])('the number %s is shown as "%s"', (text, shown) => expect(formatPhoneNumber(text)).toBe(shown))

test.each([
  ['+86 138 0000 0001', '13800000001'],
  ['008613800000001', '13800000001'],
  ['138 0000 00012', '13800000001'],
  // No mobile number begins with 02, so this "86" is no country code and stays.
  ['8602', '8602'],
])('"%s" is taken as %s', (text, digits) => expect(mobileDigits(text)).toBe(digits))

test.each([
  ['12345', '1234', '1234', '5'],
  ['123', '1234', '1234', '123'],
  ['验证码 5678', '1234', '1234', '5678'],
  ['12345', '1234', '', '12345'],
  ['121234', '12', '', '1234'],
])('"%s" in place of %s, of which "%s" was refused, is taken as %s', (text, before, refused, digits) =>
  expect(typedDigits(text, before, refused)).toBe(digits),
)

test.each([
  [validatePhoneNumber, '', '请输入手机号'],
  [validatePhoneNumber, '1380000000', '手机号必须是11位'],
  [validatePhoneNumber, '12800000001', '请输入正确的手机号'],
  [validatePhoneNumber, '13800000001', null],
  [validateSmsCode, '', '请输入验证码'],
  [validateSmsCode, '123', '验证码必须是4位'],
  [validateSmsCode, '12a4', '验证码只能是数字'],
  [validateSmsCode, '0123', null],
  [validatePastedCode, '', '剪贴板为空'],
  [validatePastedCode, '12 34', '复制的文本中应该全部为数字'],
  [validatePastedCode, '12345', '复制的数字超过4位'],
  [validatePastedCode, '1234', null],
])('%o says of "%s": %s', (validate, text, message) => expect(validate(text)).toBe(message))

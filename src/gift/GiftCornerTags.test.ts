import { expect, test } from 'vitest'
import { parseCornerTags } from './GiftCornerTags'

const label = (text: string, ...colors: string[]) => ({ kind: 'label', text, colors })

test.each([
  ['', []],
  ['text:新品-#FF0000', [label('新品', '#FF0000', '#FF0000')]],
  ['text:新品-#FF0000-#00FF00-#0000FF-#111111', [label('新品', '#FF0000', '#00FF00', '#0000FF')]],
  ['text:新品-red', [label('新品')]],
  ['text:新品', [label('')]],
  ['img:a.png,', [{ kind: 'picture', url: 'a.png' }, { kind: 'none' }]],
  ['https://x.example/a.png', [{ kind: 'picture', url: 'https://x.example/a.png' }]],
])('the corner tags %j', (tags, expected) => expect(parseCornerTags(tags)).toEqual(expected))

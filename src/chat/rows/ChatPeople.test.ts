import { expect, test } from 'vitest'
import { KeyValueStore } from '~/core/KeyValueStore'
import { ChatUser } from '~/im/models/ChatUser'
import { userCache } from '~/im/UserCacheManager'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
import { MessageDetailModel } from '../models/MessageDetailModel'
import { chatPeople } from './ChatPeople'

test('known portraits stand beside the bubbles until the service has told the present ones', async () => {
  installFakePlatform()
  await KeyValueStore.instance()
  await KeyValueStore.current.write('head_pic', 'me.jpg')
  userCache().putUser('8', ChatUser.make({ userId: 8, nickname: '阿楠', headPic: '8.jpg' }))
  expect(chatPeople(null, '8')).toMatchObject({ ownHeadPic: 'me.jpg', peerHeadPic: '8.jpg' })
  const detail = MessageDetailModel.make({ friendUser: ChatUser.make({ headPic: 'new.jpg' }) })
  expect(chatPeople(detail, '8')).toMatchObject({ ownHeadPic: 'me.jpg', peerHeadPic: 'new.jpg' })
})

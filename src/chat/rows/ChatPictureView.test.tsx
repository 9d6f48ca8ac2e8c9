// @vitest-environment happy-dom
import { render } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
import { soon } from '~/testing/soon'
import { ChatPictureView } from './ChatPictureView'

test('a picture that another window is sending can be seen here too', async () => {
  const { files } = installFakePlatform()
  const { path } = files.create('a.jpg', new Blob(['photo']))
  // As in a window that was opened before the other one has kept the file.
  const read = vi.spyOn(files, 'read')
  vi.spyOn(files, 'url').mockImplementation(() => (read.mock.calls.length > 0 ? 'blob:photo' : null))
  const { container } = render(<ChatPictureView url="" localPath={path} width={30} height={40} preferLocal />)
  await soon(() => expect(container.querySelector('img')?.getAttribute('src')).toBe('blob:photo'))
})

import { buildSettings } from '~/core/buildSettings'
import { KeyValueStore } from '~/core/KeyValueStore'
import { createBrowserPlatform } from '~/platform/browser/createBrowserPlatform'
import { keepScale } from '~/platform/browser/keepScale'
import { tellScrollEnds } from '~/platform/browser/tellScrollEnds'
import { setPlatform } from '~/platform/current'

setPlatform(createBrowserPlatform(buildSettings.inBrowser))
if (!('onscrollend' in window)) tellScrollEnds()
keepScale()
// A failure is ignored here: code that needs the store asks for it again, and then learns why it does not open.
KeyValueStore.instance().catch(() => {})

/** What only a start with consent needs, loaded as one piece beside the first page. */

export { lateInitSdkManager } from './LateInitSdkManager'
export { lateInit } from './lateInit'

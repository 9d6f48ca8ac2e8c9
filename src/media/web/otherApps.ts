/** The schemes of links that open another app: calls, mail, and the two payment apps. */
export const otherApps = ['tel:', 'mailto:', 'weixin:', 'alipays:']

/** The schemes of links that open another app: calls, mail, text messages, and the two payment apps. */
export const otherApps = ['tel:', 'mailto:', 'sms:', 'weixin:', 'alipays:']

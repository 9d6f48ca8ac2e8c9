/** The portrait of a man without a picture. */
export const maleHead: { readonly svg: string }

/** Secret key for authenticator apps: as text, and as a QR code in Base64-encoded PNG format. */
export const clearData = 'JBSWY3DPEHPK3PXP';
export const qrCodeData =
  'iVBORw0KGgoAAAANSUhEUgAAAJwAAACcAQAAAACiw//gAAABLklEQVR42uWWUY7EMAxCuQH3vyU3YAVJq1nt39p/04' +
  '9GfpWmGYxp4L+X8C1QAGTQ5Ck2oC1B7JrbBhSyEgB1ix1oWMQmFMhAb8EIYdIUf6s0gGnce3128/+wluqe9VRjKBip' +
  'mBtgbMAYFnWXHueOYfrmaAylfVqAJtyiTasrxrAzwDykIT4qzSD74467kGUBGkwEIAOLhswcSmQFjs1oegO6Ljg2kB' +
  '+HzGDcnx3HFKBWIOsGRmu+gsygj8fSOjv/YgE2SInY9TP8R9BEoi+GRV2xABuAVAUBHifPYJI6rzgfvhtWQ5iBNQ1m' +
  'sIBr2hm80RyzduNagP2GdKrSOHkFRgg2qiKGuQHvQaLB3yjcgqrK9dcSTBHv9sEG9J2vBD/eAJzBDsI5QfY1C/B7z/' +
  'M/Uto9nR3BdkQAAAAASUVORK5CYII=';

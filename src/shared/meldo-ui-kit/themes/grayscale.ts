/** Both looks use the same steps of opacity, over white or over black. */
export const controlsGrayscale = (ink: string) => ({
  G80: `${ink}CC`,
  G70: `${ink}B2`,
  G60: `${ink}99`,
  G40: `${ink}66`,
  G24: `${ink}3D`,
  G16: `${ink}29`,
  G8: `${ink}14`,
  G4: `${ink}0A`,
});

export const coreGrayscale = (ink: string) => ({
  G100: ink,
  G80: `${ink}CC`,
  G60: `${ink}99`,
  G40: `${ink}66`,
  G20: `${ink}33`,
  G10: `${ink}1A`,
  G07: `${ink}12`,
  G05: `${ink}0D`,
  G03: `${ink}08`,
});

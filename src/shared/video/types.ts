export interface VideoSurfaceProps {
  streamURL: string;
  objectFit: 'cover' | 'contain';
  /** Among the phone's video surfaces, which lie outside the order of the other views. */
  zOrder: number;
  isMirrored: boolean;
  /** The first call tells that there is a picture. */
  onDimensionsChange(): void;
}

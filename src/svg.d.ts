/** Types for SVG files that are imported `with { loader: 'text' }`. */
declare module '*.svg' {
  const source: string;
  export default source;
}

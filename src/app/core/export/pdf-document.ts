/** Left, top, right, bottom. */
export type PdfMargin = [number, number, number, number];

export interface PdfStyle {
  fontSize?: number;
  bold?: boolean;
  decoration?: 'underline';
  alignment?: 'left' | 'center' | 'right';
  color?: string;
  fillColor?: string;
  margin?: PdfMargin;
}

/** Texts, pictures and what holds them, as the PDF writer takes them. */
export interface PdfBlock extends PdfStyle {
  text?: string | number;
  /** Where a tap on the text leads. */
  link?: string;
  /** A key of the document's `images`. */
  image?: string;
  columns?: PdfContent[];
  stack?: PdfContent[];
  table?: PdfTable;
  /** How rows are shaded: see pdf.ts. */
  layout?: 'shaded' | 'lined';
  style?: string;
  /** Any number makes it a heading, which goes to the next page with what it stands above. */
  headlineLevel?: number;
  width?: number | string;
  height?: number;
  /** The most that a picture takes, in its own proportions. */
  fit?: [width: number, height: number];
}

export interface PdfTable {
  widths?: string[];
  headerRows?: number;
  /** So many rows stay on one page with the header. */
  keepWithHeaderRows?: number;
  dontBreakRows?: boolean;
  body: PdfContent[][];
}

export type PdfContent = PdfBlock | string | number;

/** Plain data without functions, for it goes to a worker. */
export interface PdfDocument {
  pageSize: string;
  pageOrientation?: 'landscape';
  pageMargins: PdfMargin;
  /** On every page. */
  header?: PdfBlock;
  /** Puts "1 of 9" below every page, in this style. */
  pageNumbers?: PdfStyle;
  content: PdfBlock[];
  /** Data URLs, each stored once however often it shows. */
  images?: Record<string, string>;
  /** Images too, but of people: as they came, readable or not. */
  people?: Record<string, string>;
  styles?: Record<string, PdfStyle>;
  defaultStyle?: PdfStyle;
  info?: { title?: string; subject?: string; keywords?: string };
}

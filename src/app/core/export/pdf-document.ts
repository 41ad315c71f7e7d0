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

/** Texts, pictures and containers, in the format of the PDF library. */
export interface PdfBlock extends PdfStyle {
  text?: string | number;
  /** URL that opens when the user taps the text. */
  link?: string;
  /** Key of a picture in the document's `images`. */
  image?: string;
  columns?: PdfContent[];
  stack?: PdfContent[];
  table?: PdfTable;
  /** How the rows are shaded. See pdf.ts. */
  layout?: 'shaded' | 'lined';
  style?: string;
  /**
   * Any number turns the text into a heading. A heading always stays on the same page as the
   * content below it.
   */
  headlineLevel?: number;
  width?: number | string;
  height?: number;
  /** Maximum size of a picture. The picture keeps its proportions. */
  fit?: [width: number, height: number];
}

export interface PdfTable {
  widths?: string[];
  headerRows?: number;
  /** Number of rows that stay on the same page as the header. */
  keepWithHeaderRows?: number;
  dontBreakRows?: boolean;
  body: PdfContent[][];
}

export type PdfContent = PdfBlock | string | number;

/** A PDF document. It must not contain functions, because it's sent to a worker. */
export interface PdfDocument {
  pageSize: string;
  pageOrientation?: 'landscape';
  pageMargins: PdfMargin;
  /** Header of every page. */
  header?: PdfBlock;
  /** Adds a page number such as "1 of 9" to every page, in this style. */
  pageNumbers?: PdfStyle;
  content: PdfBlock[];
  /**
   * Pictures as data URLs. Each picture is stored only once, even if it's displayed several times.
   */
  images?: Record<string, string>;
  /** Pictures of users, as received from the server. Some may be unreadable. */
  people?: Record<string, string>;
  styles?: Record<string, PdfStyle>;
  defaultStyle?: PdfStyle;
  info?: { title?: string; subject?: string; keywords?: string };
}

/** Encrypted text, as a list of byte values. */
export type Bytes = number[];

/** Encrypted locator of an element in a sign-in form. */
export interface FormField {
  /** Type of the locator: "id", "name" or "accessor" (a CSS selector). */
  KeyBytes?: Bytes;
  /** ID, name or CSS selector of the element. */
  ValueBytes?: Bytes;
}

export type FieldName = 'Company' | 'UserName' | 'Password' | 'Submit';

/** Describes a sign-in page. Fields that end in "_Mobile" take precedence over the others. */
export interface FormSignature extends Partial<
  Record<FieldName | `${FieldName}_Mobile`, FormField>
> {
  HrefBytes?: Bytes;
  HrefBytes_Mobile?: Bytes;
  Mobile_Supported?: FormField;
  /** Decrypted URL of the page, for the browser extension. */
  Href?: string;
}

/** Stored credentials of a web-form application, and the sign-in pages that require them. */
export interface FormSignatureRecord {
  nsi: string;
  Signature?: FormSignature | null;
  /** Consecutive sign-in pages, if the application has no `Signature`. */
  Signatures?: FormSignature[] | null;
  Credentials?: { uBytes: Bytes; pBytes: Bytes; cBytes?: Bytes };
  /** Access key with which the browser extension decrypts the record. */
  ntkylf?: string;
}

export const signatureOf = (record: FormSignatureRecord) =>
  record.Signature ?? record.Signatures?.at(0);

/** Cipher text, as a list of byte values. */
export type Bytes = number[];

/** How to find one element of a sign-in form. */
export interface FormField {
  /** "id", "name" or "accessor". */
  KeyBytes?: Bytes;
  /** The id, the name or the selector. */
  ValueBytes?: Bytes;
}

export type FieldName = 'Company' | 'UserName' | 'Password' | 'Submit';

/** One sign-in page. On a phone, what ends in "_Mobile" goes first. */
export interface FormSignature extends Partial<
  Record<FieldName | `${FieldName}_Mobile`, FormField>
> {
  HrefBytes?: Bytes;
  HrefBytes_Mobile?: Bytes;
  Mobile_Supported?: FormField;
  /** For the extension: the address, decrypted. */
  Href?: string;
}

/** The stored credentials of a web-form application, and where they go. */
export interface FormSignatureRecord {
  nsi: string;
  Signature?: FormSignature | null;
  /** Sign-in pages that follow one another, where there is no `Signature`. */
  Signatures?: FormSignature[] | null;
  Credentials?: { uBytes: Bytes; pBytes: Bytes; cBytes?: Bytes };
  /** For the extension: the access key, with which it decrypts. */
  ntkylf?: string;
}

export const signatureOf = (record: FormSignatureRecord) =>
  record.Signature ?? record.Signatures?.at(0);

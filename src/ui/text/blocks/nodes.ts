import type { MarkdownNode } from "../parseMessage";

/**
 * The blocks of a message. `parseMessage` returns only paragraphs. Callers that have other blocks pass them to
 * `Markdown` themselves.
 */
export type BlockNode =
  | { kind: "paragraph"; children: readonly LineNode[] }
  /** `continue`: whether this part continues a quote that another block has interrupted. */
  | { kind: "blockQuote"; continue?: boolean; children: readonly BlockNode[] }
  | { kind: "codeBlock"; literal: string; language?: string }
  | { kind: "list"; listType: "bullet" | "ordered"; start?: number; tight?: boolean; children: ItemNode[] }
  | { kind: "table"; numColumns: number; children: TableRowNode[] }
  | ImageNode;

export type LineNode =
  | MarkdownNode
  /** `hashtag` is the name without its "#". */
  | { kind: "hashtag"; hashtag: string }
  | { kind: "editedIndicator" };

export interface ItemNode {
  kind: "item";
  /** The number of the item in an ordered list. */
  index: number;
  continue?: boolean;
  children: readonly BlockNode[];
}

export interface TableRowNode {
  kind: "table_row";
  children: TableCellNode[];
}

export interface TableCellNode {
  kind: "table_cell";
  align?: "" | "left" | "center" | "right";
  children: readonly (LineNode | ImageNode)[];
}

/** A picture, shown as a block or as a link in a table. */
export interface ImageNode {
  kind: "image";
  /** The description for screen readers, or the text that is shown instead of the picture. */
  literal: string;
  /** The address of the picture. An address that begins with "/" is on the app's own service. */
  source: string;
  /** The address that the picture links to. */
  linkDestination?: string;
}

import type { MarkdownNode } from "../parseMessage";

/**
 * What a message is made of. Its text gives paragraphs alone (`parseMessage`); whoever knows of more hands such nodes
 * to `Markdown`.
 */
export type BlockNode =
  | { kind: "paragraph"; children: readonly LineNode[] }
  /** `continue`: it goes on behind something that has parted it. */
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
  /** The number before it in an ordered list. */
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

/** A block of its own, or a link in a table. */
export interface ImageNode {
  kind: "image";
  /** What is read out, or shown in its place. */
  literal: string;
  /** One that begins with "/" lies on our own service. */
  source: string;
  /** Where the picture leads. */
  linkDestination?: string;
}

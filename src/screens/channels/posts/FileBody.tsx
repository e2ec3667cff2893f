import { StyleSheet, View } from "react-native";

import { Colors } from "@/constants/theme";
import { FileAttachment } from "@/ui/media/FileAttachment";

import type { PostBodyProps } from "./CustomPostBody";

/** Shows a file in a bubble without padding, or a picture without a bubble. */
export const FileBody = ({ post: { file }, maxWidth, terms }: PostBodyProps) => (
  <View style={!file?.graphical && styles.bubble}>
    <FileAttachment file={file} wrapperWidth={maxWidth} terms={terms} />
  </View>
);

const styles = StyleSheet.create({
  bubble: { borderRadius: 6, overflow: "hidden", backgroundColor: Colors.panel },
});

import { View } from "react-native";

import { Colors } from "@/constants/theme";
import { CachedImage } from "@/platform/image";
import type { EnterpriseInfo } from "@/records/organisation";
import { useImageSource } from "@/ui/kit/icons/imageSource";

interface Props {
  company: Pick<EnterpriseInfo, "logo">;
  size: number;
}

export function CompanyLogo({ company, size }: Props) {
  const source = useImageSource(company.logo?.small);
  const circleStyle = { width: size, height: size, borderRadius: size / 2, backgroundColor: Colors.panel };
  return source ? <CachedImage source={source} style={circleStyle} /> : <View style={circleStyle} />;
}

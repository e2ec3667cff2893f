import { checkoutEnterprise } from "@/store/enterprise/actions";
import { getCurrentEnterpriseId } from "@/store/enterprise/selectors";
import { getCurrentStaff } from "@/store/staffs/selectors";
import { connectToService } from "@/testing/connectToService";

import { uploadImage } from "./images";
import { loadStaffViewsIfNeed } from "../organisation/staffs";

jest.mock("@/platform/upload", () => jest.requireActual("@/testing/uploadFile"));

const makePicture = (mimeType: string) => ({
  filename: "me.png",
  extension: "png",
  mimeType,
  path: `data:${mimeType};base64,iVBORw0KGgo=`,
});

test("an uploaded picture becomes the avatar unless a form takes it or the upload fails", async () => {
  const service = await connectToService();
  const store = await service.signIn("13800000001");
  const readAvatar = async () => {
    const fresh = await service.signIn("13800000001");
    await fresh.dispatch(loadStaffViewsIfNeed([fresh.getState().entities.users.currentUserId]));
    return getCurrentStaff(fresh.getState())!.avatar;
  };
  await store.dispatch(loadStaffViewsIfNeed([store.getState().entities.users.currentUserId]));
  const before = getCurrentStaff(store.getState())!.avatar;

  const operateFunc = jest.fn();
  expect(await store.dispatch(uploadImage({ image: makePicture("image/png"), operateFunc }))).toEqual({
    data: true,
  });
  expect(operateFunc).toHaveBeenCalledWith({
    id: expect.any(String),
    small: expect.stringMatching(/png$/),
    large: expect.stringMatching(/png$/),
  });
  const refused = await store.dispatch(uploadImage({ image: makePicture("text/plain") }));
  expect(refused.error).toMatchObject({ server_error_id: "invalid_file_content", status_code: 400 });
  expect(await readAvatar()).toEqual(before);

  await store.dispatch(uploadImage({ image: makePicture("image/png") }));
  const after = await readAvatar();
  expect(after).not.toEqual(before);

  // The enterprise is switched during the upload.
  const late = store.dispatch(uploadImage({ image: makePicture("image/png") }));
  store.dispatch(checkoutEnterprise(getCurrentEnterpriseId(store.getState())));
  expect((await late).error).toMatchObject({ isOutdated: true });
  expect(await readAvatar()).toEqual(after);
  await service.close();
});

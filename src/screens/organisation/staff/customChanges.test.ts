import { makeCustomChanges } from "./customChanges";

test("a request contains all accepted changes and no refused ones", async () => {
  const answers: ((isSaved: boolean) => void)[] = [];
  const send = jest.fn(() => new Promise<boolean>((resolve) => answers.push(resolve)));
  const answer = async (isSaved: boolean) => {
    await Promise.resolve();
    answers.shift()!(isSaved);
  };
  const changes = makeCustomChanges(send);
  changes.receive({ a: 1, b: "x" });

  const [first, second] = [changes.change("a", 2), changes.change("b", undefined)];
  await answer(true);
  await first;
  expect(send).toHaveBeenLastCalledWith({ a: 2 });
  await answer(false);
  expect(await second).toBe(false);

  const third = changes.change("c", 3);
  await answer(true);
  await third;
  expect(send).toHaveBeenLastCalledWith({ a: 2, b: "x", c: 3 });

  // Another user changes the value after the record has contained the one sent here.
  changes.receive({ a: 2, b: "x" });
  changes.receive({ a: 5, b: "x" });
  void changes.change("b", "y");
  await Promise.resolve();
  expect(send).toHaveBeenLastCalledWith({ a: 5, b: "y", c: 3 });
});

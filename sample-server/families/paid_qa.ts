/** Paid questions and answers, as each of their readers may see them. */
import type {
  QaAnswerer,
  QaAnswererProfile,
  QaQuestion,
  QaReplyVersion,
} from "../../src/common/api/paid_qa";
import { categoryNames, isInCategory } from "../catalogue/categories";
import { descriptionOf } from "../catalogue/descriptions";
import {
  admit,
  answer,
  answerersOf,
  ask,
  askerOf,
  askAgain,
  edit,
  findAnswerer,
  findQuestion,
  findTopic,
  hasHeard,
  isAnswerer,
  isAsker,
  isUser,
  listenersOf,
  listenOffer,
  mayAnswer,
  mayHear,
  maySee,
  payStatusOf,
  questionsOf,
  secondsToAnswer,
  type Answer,
  type Answerer,
  type Question,
} from "../catalogue/paid_qa";
import { findProduct } from "../catalogue/products";
import { publicUser } from "../classmates";
import { timeSince, timeText } from "../dates";
import { defineHandlers } from "../handlers";
import {
  numberOf,
  pageOf,
  Refusal,
  requiredNumber,
  requiredText,
  signedIn,
  textOf,
  type Call,
} from "../school";
import { checkSmsCode } from "./login";

/**
 * Shapes paid questions, their answers and their answerers for whoever is asking. Handlers filter
 * the school's records, cut out a page and only then build the wire form, because each row goes
 * through all questions again for its counts. The rules on seeing, hearing and answering come from
 * the catalogue module; here they become 0 or 1 flags and decide whether an answer is sent along.
 * Asking, paying again, editing and replying are handed straight to that module.
 */
const mark = (is: boolean) => (is ? 1 : 0);
const sumOf = (counts: number[]) => counts.reduce((sum, each) => sum + each, 0);

/**
 * Picks the fields one by one, so `userId` stays behind and readers learn only whether the
 * answerer is themselves.
 */
function answererFor({ user }: Call, answerer: Answerer): QaAnswerer {
  const { id, name, avatar, jobTitle, userId } = answerer;
  return {
    id,
    name,
    avatar,
    job_title: jobTitle,
    is_myself: mark(isUser(user, userId)),
  };
}

function profileFor(call: Call, answerer: Answerer): QaAnswererProfile {
  // Compares by identity, so the answerer must be the school's own object and not a copy.
  // Unanswered questions are left out of both counts: with two answered ones of 3 and 4 listeners
  // and one still open, `qa_count` is 2 and `watch_count` is 7.
  const answered = questionsOf(call.school).filter(
    (question) => question.answerer === answerer && question.answers.length,
  );
  return {
    ...answererFor(call, answerer),
    intro: answerer.intro,
    qa_count: answered.length,
    watch_count: sumOf(answered.map(listenersOf)),
    price: answerer.price,
    product_id: answerer.topicId,
  };
}

/**
 * Shared by the question itself and the log of its versions, so both name the parts of an answer
 * alike.
 */
const answerOnWire = ({ way, text, pictures, voice }: Answer) => ({
  reply_way: way,
  reply_text: text,
  reply_imgs: pictures,
  reply_audio: voice,
});

function questionFor(call: Call, question: Question): QaQuestion {
  const { answerer, askerId, askedAt, answers } = question;
  const topic = findProduct(answerer.topicId);
  const [first] = answers;
  // The first answer supplies the reply time and the last one the content, so a reworked answer
  // shows its new text under the old time.
  const latest = answers.at(-1);
  const isOpen = mayHear(question, call);
  const listeners = listenersOf(question);
  // Askers still see themselves on their own anonymous questions; everybody else gets the
  // placeholder.
  const isHidden = question.isAnonymous && !isAsker(question, call);
  // `qa_count` is the question's place among those of its asker: their third one says 3, even
  // after they ask a fourth. The blank reply fields must stand before the spread, which overwrites
  // them only if the reader may hear the answer and there is one. So `view_power` can be 1 while
  // the reply is still blank.
  return {
    id: question.id,
    user: isHidden
      ? { avatar: "", nickname_two: "匿名用户" }
      : askerOf(call.school, question),
    show_time: timeSince(askedAt),
    create_time: timeText(askedAt),
    qa_count: questionsOf(call.school).filter(
      (each) => each.askerId === askerId && each.askedAt <= askedAt,
    ).length,
    product: {
      cate_name: categoryNames(topic),
      tags: topic.card.tags ?? [],
      ...listenOffer(topic.id),
    },
    product_id: topic.id,
    template_one: "",
    ask_info: question.text,
    ask_imgs: question.pictures,
    is_anonymous: mark(question.isAnonymous),
    is_show: mark(question.isPublic),
    answerer: answererFor(call, answerer),
    status: first ? 1 : 0,
    pay_status: payStatusOf(question),
    update_count: question.edits,
    can_reply: mark(mayAnswer(question, call)),
    answer_end_time_diff: secondsToAnswer(question),
    reply_time: first ? timeText(first.at) : "",
    reply_time_str: first ? timeText(first.at) : "",
    reply_way: 0,
    reply_text: "",
    reply_imgs: [],
    reply_audio: "",
    ...(isOpen && latest && answerOnWire(latest)),
    view_power: mark(isOpen),
    watch_str: first && listeners ? `${listeners}人围观` : "",
  };
}

/** By `type`. What was paid back no longer waits for its answerer. */
const lists: Record<number, (question: Question, call: Call) => boolean> = {
  1: isAsker,
  2: hasHeard,
  3: (question, call) =>
    isAnswerer(question, call) && payStatusOf(question) === 1,
};

export const handlers = defineHandlers({
  "/PaidQa/product": ({ school, body }) => {
    const topic = findTopic(requiredNumber(body, "product_id"));
    // Goes by `paidAt` alone, so paid questions count here before they are answered, unlike in an
    // answerer's profile.
    const asked = questionsOf(school).filter(
      ({ answerer, paidAt }) => answerer.topicId === topic.id && paidAt,
    );
    return {
      name: topic.card.name,
      face: topic.card.img ?? "",
      qa_count: asked.length,
      watch_count: sumOf(asked.map(listenersOf)),
      cate_name: categoryNames(topic),
      content: descriptionOf(topic),
    };
  },
  "/PaidQa/answererlist": (call) => {
    const topic = findTopic(requiredNumber(call.body, "product_id"));
    const all = answerersOf(call.school).filter(
      ({ topicId }) => topicId === topic.id,
    );
    return pageOf(all, call.body).map((each) => profileFor(call, each));
  },
  "/PaidQa/answerer": (call) =>
    profileFor(
      call,
      findAnswerer(call.school, requiredNumber(call.body, "answerer_id")),
    ),
  "/PaidQa/addAnswerer": signedIn((call) => {
    const { body } = call;
    const profile = {
      name: requiredText(body, "name"),
      avatar: textOf(body, "avatar"),
      jobTitle: requiredText(body, "job_title"),
      intro: requiredText(body, "intro"),
      topicId: findTopic(requiredNumber(body, "product_id")).id,
    };
    // A 1 and exactly ten more digits. The anchors at both ends refuse spaces and country
    // prefixes.
    if (!/^1\d{10}$/.test(requiredText(body, "mobile"))) {
      throw new Refusal("手机号格式错误");
    }
    // The login check reads the code under another key, hence the new object. Its result is not
    // used, so it can stop the request only by throwing, and it has to come before `admit`.
    checkSmsCode({ yzcode: body.code });
    admit(call, profile);
  }),
  "/PaidQa/qalist": (call) => {
    const { school, body } = call;
    const topicId = numberOf(body, "product_id");
    const answererId = numberOf(body, "answerer_id");
    // A topic or answerer id of 0 means no restriction. The other conditions hold in any case.
    const found = questionsOf(school).filter(
      (question) =>
        payStatusOf(question) === 1 &&
        maySee(question, call) &&
        (!topicId || question.answerer.topicId === topicId) &&
        (!answererId || question.answerer.id === answererId) &&
        isInCategory(
          findProduct(question.answerer.topicId),
          numberOf(body, "sub_cat"),
        ),
    );
    return pageOf(found, body).map((each) => questionFor(call, each));
  },
  "/PaidQa/detail": (call) =>
    questionFor(call, findQuestion(call, requiredNumber(call.body, "ask_id"))),
  "/PaidQa/myAskReply": signedIn((call) => {
    const belongs = lists[requiredNumber(call.body, "type")];
    // The type of `lists` promises a function for every number, but 4, for one, yields undefined,
    // and calling that would crash instead of refusing.
    if (!belongs) throw new Refusal("参数错误 type");
    const found = questionsOf(call.school).filter((each) =>
      belongs(each, call),
    );
    return pageOf(found, call.body).map((each) => questionFor(call, each));
  }),
  "/PaidQa/userInfo": signedIn((call) => {
    const { school, user } = call;
    const questions = questionsOf(school);
    // Somebody admitted more than once appears as the last of their entries.
    const own = answerersOf(school).findLast(({ userId }) =>
      isUser(user, userId),
    );
    const { avatar, nickname_two } = publicUser(call);
    // The account's avatar and name step in only when there is no answerer entry: `??` lets an
    // empty avatar of an entry stand.
    return {
      role: mark(!!own),
      info: { avatar: own?.avatar ?? avatar, name: own?.name ?? nickname_two },
      tip_count: questions.filter(
        (each) => each.answers.length && isAnswerer(each, call),
      ).length,
      ask_count: questions.filter((each) => isAsker(each, call)).length,
      watch_count: questions.filter((each) => hasHeard(each, call)).length,
    };
  }),
  "/PaidQa/add": signedIn(ask),
  "/PaidQa/rePay": signedIn(askAgain),
  "/PaidQa/edit": signedIn(edit),
  "/PaidQa/reply": signedIn(answer),
  "/PaidQa/replyLog": (call) => {
    const question = findQuestion(call, requiredNumber(call.body, "ask_id"));
    // The same test that sets `view_power`, so the log opens to exactly those who may hear the
    // answer.
    if (!mayHear(question, call)) throw new Refusal("您无权查看该记录");
    const { name, avatar, jobTitle } = question.answerer;
    // `map` has made a new array, so reversing it leaves the stored answers in their order, on
    // which `questionFor` relies. Versions A, B, C go out as C, B, A.
    return question.answers
      .map((each): QaReplyVersion => ({
        ...answerOnWire(each),
        create_time: timeText(each.at),
        answerer: { name, avatar, job_title: jobTitle },
      }))
      .reverse();
  },
});

// What simulated players say. In answers, {0} is the name of the player they answer.
#pragma once
#include <random>
#include <span>
#include <string>

namespace ChatLines {
// Recent lines are remembered as pointers and compared by address, not by text. They must
// therefore outlive the call, as the arrays below do; a temporary string wouldn't work.
const char* PickLine(std::span<const char* const> lines, std::mt19937& dice); // never a line that was picked recently
// Replaces only the first {0}. Answers contain one in each language, so pick the language before
// inserting the name, otherwise the second would remain. A line without {0} comes back unchanged.
std::string InsertName(std::string line, const std::string& name);            // replaces {0} with the name

// The arrays are inline so that all source files share the same elements, and with them the
// addresses that PickLine compares.
inline constexpr const char* smalltalk[] = {
    "My corn is ripe at last! | 我的玉米终于熟啦！",
    "Does anybody need a hand today? | 今天有人需要帮忙吗？",
    "I never tire of my garden. | 我的花园怎么看都看不够。",
    "The pond is full of carp. | 池塘里全是鲤鱼。",
    "I have far too many eggs. | 我的鸡蛋实在太多了。",
    "Who has seen my hat? | 谁看见我的帽子了？",
    "Fresh bread in my town! | 我的小镇有刚出炉的面包！",
    "I've painted my fence. Come and look! | 我给篱笆刷了新漆，来看看吧！",
    "My cow looks at me strangely. | 我的奶牛看我的眼神怪怪的。",
    "My carrots are as long as my arm. | 我的胡萝卜有胳膊那么长。",
    "Is it bedtime yet? | 该睡觉了吗？",
    "I got up with the roosters. | 我和公鸡一起起的床。",
    "Somebody watered my trees. Thank you! | 有人给我的树浇了水，谢谢！",
    "One more harvest, then tea. | 收完这茬，就去喝茶。",
    "The wheat smells wonderful. | 麦子闻起来真香。",
    "Has the train come yet? | 火车来了吗？",
    "My bees are busy today. | 我的蜜蜂今天可忙了。",
    "I finally have a bigger barn. | 我的货仓终于变大了。",
    "Who wants to fish with me? | 谁想和我一起钓鱼？",
    "See you later, everybody! | 大家回头见！",
};
// The name is optional: "Well said!" and "Really?" do without it. Where {0} is used, it must occur
// once in each language.
inline constexpr const char* answers[] = {
    "Hello, {0}! | 你好，{0}！",
    "You're right, {0}. | {0}说得对。",
    "Tell us more, {0}! | {0}，再多说点！",
    "I was just thinking that, {0}. | {0}，我也正这么想。",
    "Nice to hear from you, {0}. | {0}，见到你真高兴。",
    "How's your farm, {0}? | {0}，你的农场怎么样？",
    "Well said! | 说得好！",
    "Come and visit me some day, {0}. | {0}，改天来我家玩吧。",
    "Really? | 真的吗？",
    "Same here, {0}. | {0}，我也是。",
    "Good luck, {0}! | {0}，祝你好运！",
};
// Keep more than five lines here, because PickLine may exclude that many.
inline constexpr const char* hostLines[] = {
    "Make yourself at home! | 请随意，就当是自己家！",
    "How do you like my town? | 你喜欢我的小镇吗？",
    "Mind the fresh paint. | 小心，油漆还没干。",
    "You may water the plants, if you like. | 愿意的话，可以给植物浇浇水。",
    "I'm glad you came. | 很高兴你来了。",
    "Stay for tea! | 留下来喝杯茶吧！",
    "Have you seen the garden? | 你看过花园了吗？",
    "Do come again. | 下次再来呀。",
};
}

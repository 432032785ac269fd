/*
 * Shows a chat of 10,000 lines of uneven height, with buttons that add lines at either end. The
 * texts live in a plain List; the list widget is given only their count and has a row filled by
 * index. Each change is therefore made twice, first in the data and then in the widget, at the
 * same place and by the same number, or rows would show the wrong lines.
 */
using Orvo.Engine.Ui;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Lab;

public static partial class WidgetPages
{
    private static readonly string[] Sentences =
    [
        "Who drives with me?", "Canyon in ten minutes, bring a light car.", "gg",
        "I have put the soft tyres on and it slides less, but now the rear comes round in the third bend whenever I lift.",
        "Has anybody seen where the last donut of the proving ground is? I have looked behind the hangar, on the roof and under the bridge, and there was "
        + "nothing but cones. Somebody in the other room told me that it only stands there at night, which I don't believe.",
    ];

    /// <summary>Lines of one to six rows, of which only those in sight exist.</summary>
    [Sample("Widgets.Chat")]
    private static Component Chat()
    {
        var lines = Enumerable.Range(0, 10_000).Select(static i => (By: Cars[i * 7 % Cars.Length], Text: Sentences[i * i % 11 % Sentences.Length])).ToList();
        UnevenList<ChatLine> list = null!;
        TextInput words = null!;
        return PageOf("Chat",
            Section("10 000 lines",
                list = UnevenList(ChatLine.Make, (row, index) => row.Show(lines[index].By, lines[index].Text), lines.Count, "Chat").Height(700),
                Row().Holds(
                    words = TextInput("Say something", name: "Words").Grow(),
                    IconButton(Icon.Right, () => Say("You", words.Text), "Say"))).Share(),
            Section("Others",
                Button("Somebody answers", () => Say("Vesper", Sentences[3])),
                Button("Older lines come", () =>
                {
                    lines.InsertRange(0, Enumerable.Repeat(("Lyra", Sentences[4]), 50));
                    list.Insert(0, 50);
                }),
                Button("To the end", () => list.ToEnd())).Width(420));

        void Say(string by, string text)
        {
            lines.Add((by, text));
            // The widget's count is still the old one here, which is the index of the line just
            // added: 10,000 for the first.
            list.Insert(list.Count);
            words.Text = "";
        }
    }

    private sealed class ChatLine : Component
    {
        private readonly Label by = Text(size: Theme.Small, color: Theme.Accent), text = Text().Wrapped();

        public static ChatLine Make()
        {
            // The two labels are made by field initialisers when the component is added, so they
            // exist before Holds places them.
            var line = Column(2, (20, 12), name: "Line").On(Theme.Raised, Theme.CardRadius).Object.Add<ChatLine>();
            line.text.Plain = true;
            return line.Holds(line.by, line.text);
        }

        public void Show(string name, string words) => (by.Text, text.Text) = (name, words);
    }
}

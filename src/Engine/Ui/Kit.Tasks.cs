namespace Orvo.Engine.Ui;

// Buttons that start a task which takes its time, such as a purchase. Nobody waits for the task: if it fails, the log names the button.
public static partial class Kit
{
    public static Button Button(string text, Func<Task?> click, string name = "") => Button(text, Starts(click, name, text), name);

    public static Button MainButton(string text, Func<Task?> click, string name = "") => MainButton(text, Starts(click, name, text), name);

    public static Button IconButton(string icon, Func<Task?> click, string name = "Icon") => IconButton(icon, Starts(click, name), name);

    public static Button CardButton(Func<Task?> click, string name = "Card", Edges? padding = null) =>
        CardButton(Starts(click, name), name, padding: padding);

    private static Action Starts(Func<Task?> click, string name, string text = "") => () => click()?.ByItself($"The button \"{(name.Length > 0 ? name : text)}\"");
}

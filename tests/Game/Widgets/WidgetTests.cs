/*
 * Checks the small controls that screens are built from: switches, filters, steps, ranges,
 * colours, news pages, the log and key hints. In most tests a control is put on a canvas, its
 * events write into the shared list, and the list is compared at the end. A change made by the
 * player must be told, while a forced, silent or repeated one must not, so an extra entry fails a
 * test just as a missing one does.
 */
using Orvo.Engine.Input;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Widgets;
using Orvo.Game.Widgets.Animates;

namespace Orvo.Tests.Game.Widgets;

public sealed class WidgetTests : FreshGame
{
    private readonly List<string> heard = [];

    /// <summary>
    /// The widget plays a frame on its canvas before it is returned, so handlers are added after
    /// its start and hear nothing of it.
    /// </summary>
    private T Shown<T>(T widget) where T : Component
    {
        Canvas.Create("canvas").Holds(widget);
        Play();
        return widget;
    }

    [Fact]
    public void A_switch_tells_the_player_s_choice_but_not_what_it_is_forced_to()
    {
        var widget = Shown(SwitchToggleColored.Make("off", "on"));
        widget.onToggleOn += () => heard.Add("on");
        widget.onToggleOff += () => heard.Add("off");
        widget.onValueChanged += value => heard.Add($"{value}");
        // Forcing sets the value and the slider at once and tells nobody. Setting the same value
        // again without force is no change and is not told either.
        widget.SetState(true, forced: true);
        Assert.Equal((true, 1f), (widget.CurrentValue, widget.sliderValue));
        widget.SetState(true, forced: false);
        Assert.Empty(heard);
        widget.Value = !widget.Value;
        // The value changes immediately while the slider still stands at 1. It needs time to glide
        // to 0.
        Assert.Equal((false, 1f), (widget.CurrentValue, widget.sliderValue));
        PlaySeconds(1);
        Assert.Equal(0, widget.sliderValue);
        Assert.Equal(["off", "False"], heard);

        var choice = Shown(CustomToogle.Make("no", "yes"));
        choice.onValueChanged.Add(value => heard.Add($"choice {value}"));
        choice.State = true;
        // The change is made on the inner switch of the same object, and the outer control must
        // tell it and follow. The comparison skips the two entries of the first switch.
        choice.Object.Get<SwitchToggle>()!.Value = false;
        Assert.Equal(["choice True", "choice False"], heard[2..]);
        Assert.False(choice.State);
    }

    [Fact]
    public void Filters_steps_and_ranges_tell_what_is_chosen()
    {
        var filter = Shown(SelectiveDropdown.Make(["all", "mine"]));
        filter.OnParamChanged.Add(value => heard.Add($"filter {value}"));
        filter.SetValue(1, notify: false);
        filter.SetValue(0, notify: true);
        // New options by themselves tell nothing. They have to come before the choice of 2, which
        // the first two options do not have.
        filter.SetupOptions(["all", "mine", "theirs"]);
        filter.SetValue(2, notify: true);

        var steps = Shown(SliderChooser.Make("low", "middle", "high"));
        steps.OnValueChanged += value => heard.Add($"step {value}");
        steps.SetValue(2);
        Assert.Equal(2, steps.CurrentValue);

        var range = Shown(MinMaxSlider.Make());
        range.ValueUpdated += value => heard.Add($"{value.X}-{value.Y}");
        // Both ends are inside the limits and are passed on unchanged as "3-5".
        range.Value = new Vector2(3, 5);
        // The range goes from 1 to 7.
        range.Value = new Vector2(-4, 20);
        Assert.Equal(["filter 0", "filter 2", "step 2", "3-5", "1-7"], heard);
    }

    [Fact]
    public void A_colour_is_typed_copied_and_pasted()
    {
        LocalizationService.Instance.Localization = "English";
        AnimationManager.Create();
        var colours = Shown(ColorCloner.Make(new Color(1, 0, 0)));
        var field = Scenes.Find("hexColor", hidden: true)!.Get<TextInput>()!;
        // The handler gives the colour back to the control, as a screen might. SetColor must
        // therefore not raise ColorChanged, or the two would call each other without end.
        colours.ColorChanged += color =>
        {
            heard.Add(color.ToHex());
            colours.SetColor(color);
        };
        Assert.Equal("#FF0000", field.Text);
        End("#00FF7F");
        // A text that is no colour is not told, and the field returns to the last valid one.
        End("no colour");
        Assert.Equal("#00FF7F", field.Text);
        Scenes.Find("Copy", hidden: true)!.Get<Button>()!.Click();
        Assert.Equal("#00FF7F", Clipboard.Text);
        // Pasting accepts a colour's name too, and white is told as FFFFFF. The "?" that follows
        // is ignored.
        Clipboard.Text = "white";
        Scenes.Find("Paste", hidden: true)!.Get<Button>()!.Click();
        Clipboard.Text = "?";
        Scenes.Find("Paste", hidden: true)!.Get<Button>()!.Click();
        Assert.Equal(["00FF7F", "FFFFFF"], heard);

        // Imitates the end of typing: the text is set without an event, then Ended is raised by
        // hand with the same text.
        void End(string text)
        {
            field.SetSilently(text);
            field.Ended.Raise(text);
        }
    }

    [Fact]
    public void The_news_is_read_page_by_page()
    {
        var news = Shown(UpdateLogController.Make([new("tips0", "tips1"), new("tips0", "tips1"), new("tips0", "tips1")]));
        news.OnClosed += () => heard.Add("closed");
        news.ShowUpdateLog();
        // On the first page there is nothing to go back to, so the number stays 0 and the button
        // is hidden.
        news.PreviousPage();
        Assert.Equal((0, false), (news.CurrentPage, IsShown("previousPage")));
        news.NextPage();
        news.NextPage();
        Assert.Equal((2, true, false), (news.CurrentPage, IsShown("previousPage"), IsShown("letsgo")));
        // Page 2 is the last of three. One more step does not turn a page but replaces the pages
        // with the closing view and its button.
        news.NextPage();
        Assert.Equal((false, false, true), (IsShown("nextPage"), IsShown("pages"), IsShown("letsgo")));
        Scenes.Find("letsgo", hidden: true)!.Get<Button>()!.Click();
        Assert.Equal(["closed"], heard);

        static bool IsShown(string name) => Scenes.Find(name, hidden: true)!.ActiveInTree;
    }

    [Fact]
    public void The_log_on_the_screen_starts_anew_with_every_sixth_message()
    {
        var console = Shown(Kit.Text(name: "console")).Object.Add<UIConsole>();
        for (var i = 1; i <= 5; i++) Write(i);
        Assert.Contains("message 1", Text());
        // The sixth message clears the five before it and then stands alone.
        Write(6);
        Assert.DoesNotContain("message 5", Text());
        Assert.Contains("message 6", Text());
        // The log collects its text while the label is switched off, so it is complete when it is
        // opened.
        Assert.False(console.Object.Get<Label>()!.Enabled);
        console.ShowOrCloseConsole();
        Assert.True(console.Object.Get<Label>()!.Enabled);

        void Write(int i)
        {
            Log.Info($"message {i}");
            Play();
        }
        string Text() => console.Object.Get<Label>()!.Text;
    }

    [Fact]
    public void Hints_follow_the_device_that_is_used()
    {
        var (pad, keys, shapes, letters) = (new SceneObject("pad"), new SceneObject("keys"), new SceneObject("shapes"), new SceneObject("letters"));
        new SceneObject("hint")
            .Add<GamepadButton>(made => (made.Gamepad, made.Default, made.DualShockSign, made.XControllerSign) = (pad, keys, shapes, letters));
        PressKey();
        Assert.Equal((false, true), (pad.Active, keys.Active));
        // This name makes the hint show the shapes instead of the letters. The button press then
        // marks the gamepad as the device in use.
        Devices.FeedGamepad("Sony DualSense");
        Devices.Feed(PadButton.South, true);
        Play(2);
        Assert.Equal((true, false, true, false), (pad.Active, keys.Active, shapes.Active, letters.Active));
        Devices.Feed(PadButton.South, false);
        // Unplugging the gamepad is enough to bring the keyboard hint back, no key has to be
        // pressed.
        Devices.FeedGamepad(null);
        Play(2);
        Assert.True(keys.Active);

        void PressKey()
        {
            Devices.Feed(Key.A, true);
            Play(2);
            Devices.Feed(Key.A, false);
        }
    }
}

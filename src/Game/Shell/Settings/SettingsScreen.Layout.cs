using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Shell.Settings;

// The panel stands at the left, so that the rest of the window shows at once what a choice does.
public abstract partial class SettingsScreen
{
    private const float PanelWidth = 960;
    private const float FigureWidth = 80;
    private const float ControlWidth = 420;
    protected const float Margin = 40;
    private const int OverScreens = 20;

    private Component[] pages = [];
    private Component buttonLines = null!;

    /// <summary>Puts the screen, closed, into the scene that is being made.</summary>
    protected static T Create<T>() where T : SettingsScreen, new()
    {
        var screen = Make<T>();
        Canvas.Create("Settings", OverScreens).Holds(screen);
        return screen;
    }

    protected static T Make<T>() where T : SettingsScreen, new()
    {
        var screen = New<T>("Settings").Fill();
        screen.Build();
        return screen;
    }

    protected abstract void Build();

    protected void Build(params (string Title, Component Page)[] content) => Build(null, content);

    /// <param name="foot">Stands below all pages.</param>
    protected void Build(Component? foot, params (string Title, Component Page)[] content)
    {
        pages = [.. content.Select(static tab => tab.Page.Fill())];
        tabs = Tabs([.. content.Select(static tab => tab.Title)]);
        foreach (var tab in tabs.Object.GetInChildren<Toggle>(hidden: true))
        {
            tab.Object.Get<Flow>()!.Padding = (16, 0);
            tab.Says(tab.Object.Name).Object.GetInChildren<Label>(hidden: true)[0].Size = 32;
        }
        this.Holds(Row(across: Align.Stretch, name: "Place").Fill(Margin, Margin, Margin, Margin).Holds(
            panel = Column(14, (32, 24), name: "Panel").OnPanel().Width(PanelWidth).And<Flow, FocusFence>().LiesOverRoad().Holds(
                Row().Holds(
                    Title(name: "Heading").Says("settings").Grow(),
                    undoButton = Button("", Undo, "Undo").Says("undoChanges"),
                    IconButton(Icon.Close, Close, "Close settings").AsBack()),
                tabs,
                Line(),
                Area(name: "Pages").Grow().Holds(pages),
                Row(16).Holds(Text($"Orvo {App.Version}", Theme.Small, Theme.Disabled, name: "version").Grow(), foot)).Hidden()));
        tabs.Switches(pages);
    }

    protected static Component Page(params ReadOnlySpan<Component?> lines) => Scroll(Column(10, new Edges(0, 4, 12, 4)).Holds(lines));

    /// <summary>A caption with its control at the right.</summary>
    protected static Component Item(string text, Component control) => Item(text, Text().Says(text), control);

    /// <summary>A caption with a slider and its value in figures.</summary>
    protected static Component Item(string text, Slider slider) => Item(text, Text().Says(text), slider);

    /// <summary>The same for a caption that is not one of the game's texts, such as a player's name.</summary>
    internal static Component Item(string name, Label caption, Slider slider) => Item(name, caption, (Component)Row(12).Holds(
        slider.Named(name).Width(ControlWidth - FigureWidth - 12),
        Text(size: Theme.Small, color: Theme.Muted, align: Align.End).Width(FigureWidth).And<Label, Percent>(figure => figure.Slider = slider)));

    private static Component Item(string name, Label caption, Component control) =>
        Row(name: name).Height(Theme.Touch).Holds(caption.Grow(), control.Width(ControlWidth)).AsLine();

    /// <summary>Divides a page into parts.</summary>
    internal static Component Heading(string text) =>
        Text(size: Theme.Small, color: Theme.Muted, name: text).Says(text).Height(44).With(static label => label.Upright = Align.End);

    protected static Label Hint(string text) => Text(size: Theme.Small, color: Theme.Muted, name: text).Wrapped().Says(text);

    /// <summary>A slider from nothing to all.</summary>
    protected static Slider ShareSlider(Action<float> changed) => Slider(0, 1, 1, changed);

    /// <summary>A list whose options are told by their keys.</summary>
    protected DropDown Options(Action<int> changed, string name, params string[] keys)
    {
        var list = DropDown([.. keys.Select(LocalizationService.Instance.GetTextByKey)], 0, changed, name);
        dropdownsLocalizationKeys.Add(list, keys);
        return list;
    }

    /// <param name="isOnMap">On a map cars can light the road with their lamps. In the garage the background can be soft instead.</param>
    protected Component GraphicsPage(bool isOnMap = false) => Page(
        Item("graphicsPreset", graphicsPresetDD = Options(value => StartRoutine(TryPreset(value)), "graphicsPresetDD",
            "qualityLow", "qualityMedium", "qualityHigh", "qualityUltra", "qualityCustom")),
        Line(),
        Item("screenResolution", screenResDD = DropDown(["50%", "70%", "85%", "100%"], 0, SetScreenResolution, "screenResDD")),
        Item("antiAliasing", antiAliasingDD = Options(value => SetAntiAliasing(value, uiCallback: true), "antiAliasingDD",
            "samplesNone", "samples2", "samples4", "samples8")),
        Item("texturesQuality", texturesQualityDD = Options(SetTexturesQuality, "texturesQualityDD", "texturesHalf", "texturesFull")),
        Item("detailingLevel", detailingDD = Options(SetDetailingLevel, "detailingDD", "detailsLow", "detailsHigh")),
        Item("renderDistance", renderDistanceS = ShareSlider(SetRenderDistance)),
        shadowsCT = CustomToogleGame.Make("sunShadows", SetShadows),
        shadowsPCT = CustomToogleGame.Make("carShadows", SetProjectorShadows),
        isOnMap ? realtimeLightsCT = CustomToogleGame.Make("carLights", SetRealtimeLights) : null,
        Heading("effectsHeading"),
        contrastCT = CustomToogleGame.Make("colorGrading", SetContrast),
        vignetteCT = CustomToogleGame.Make("vignette", SetVignette),
        glowCT = CustomToogleGame.Make("glow", value => SetGlow(value, uiCallback: true)),
        motionBlurCT = CustomToogleGame.Make("motionBlur", SetMotionBlur),
        isOnMap ? null : depthOfFieldCT = CustomToogleGame.Make("softBackground", SetDepthOfField),
        Heading("windowHeading"),
        fullScreenCT = CustomToogleGame.Make("fullScreen", SetFullScreen),
        verticalSyncCT = CustomToogleGame.Make("verticalSync", SetVerticalSync),
        // The choices depend on the screen, and are put in by LoadWindow.
        Item("frameLimit", frameLockDD = DropDown(["60"], 0, SetFrameLock, "frameLockDD")),
        frameCounterCT = CustomToogleGame.Make("frameCounter", SetFrameCounter));

    /// <param name="country">The line that only the garage has.</param>
    protected Component?[] PlayLines(Component? country = null) =>
    [
        Item("language", languageDD = DropDown(LanguageNames, 0, SetLanguage, "languageDD")),
        country,
        speedIn = CustomToogleGame.Make("speedInMiles", SetSpeedMeasurementUnits),
        Heading("screenHeading"),
        Item("menuVisibility", visibilityUI = ShareSlider(SetVisibilityUI)),
        Item("nameVisibility", visibilityUiName = ShareSlider(SetVisibilityUiName)),
        Item("markerVisibility", visibilityUIChallenge = ShareSlider(SetVisibilityUIChallenge)),
        hideNickCT = CustomToogleGame.Make("hideNames", SetHideNickCT),
        disableInviteCT = CustomToogleGame.Make("refuseInvitations", SetDisableInviteCT),
    ];

    /// <param name="arrange">Opens the editor of the buttons on the screen, where there are some.</param>
    protected Component ControlsPage(Component? arrange = null) => Page(
        Item("controlType", controlTypeDD = Options(place => SetControlType((int)Steerings[place]), "controlTypeDD",
            [.. Steerings.Select(static way => "steerBy" + way)])),
        manualGears = CustomToogleGame.Make("manualGears", SetManualGears),
        cameraShake = CustomToogleGame.Make("cameraShake", value => SetCameraShake(value)),
        buttonLines = Column(10).Holds(Item("controlsVisibility", visibilityUIcontrol = ShareSlider(SetVisibilityUIcontrol)), arrange),
        Heading("keysHeading"),
        KeyList.Make());

    /// <summary>Keeps the text beside a slider at its value, whether the player or the code changes it.</summary>
    private sealed class Percent : Component
    {
        private int shownPercent = -1;

        public Slider Slider { get; set; } = null!;

        protected override void OnFrame()
        {
            var percent = (int)MathF.Round(Slider.Value * 100);
            if (shownPercent == percent) return;
            shownPercent = percent;
            Object.Get<Label>()!.Text = $"{percent}%";
        }
    }
}

using System.Text.Json.Serialization;
using Orvo.Contract;
using Orvo.Game.Base;

namespace Orvo.Game.Data;

/// <summary>The look and the sounds of the seasonal event pass. Pictures and atlases are named by their path.</summary>
public class EventViewConfig
{
    // Icons hardly wider than the usual place count as fitting it.
    private const float WideBy = 3;

    [JsonInclude] private Gradient _freeGradient = new();
    [JsonInclude] private Gradient _premGradient = new();
    [JsonInclude] private Gradient _markerGradient = new();
    [JsonInclude] private Color _mainColor = new(0, 1, 0);
    [JsonInclude] private string _defaultEventPreview = "";
    [JsonInclude] private string _defaultRewardPreview = "";
    [JsonInclude] private string _defaultEventBackground = "";
    [JsonInclude] private Switcher<Color> _rewardLightColor = new(Color.White, Color.White);
    [JsonInclude] private string _eventAtlas = "";
    [JsonInclude] private float _smallRewardScaleCoef = 0.82f;
    [JsonInclude] private float _defaultRewardWidth = 100;
    [JsonInclude] private List<CustomRewardSprites> _customRewardSprites = [];
    [JsonInclude] private string _bankPath = "Christmas_Winter_Event";
    [JsonInclude] private string _eventCommonAtlas = "";

    [JsonIgnore] public Color MainColor => _mainColor;
    [JsonIgnore] public float DefaultRewardSize => _defaultRewardWidth;
    [JsonIgnore] public string BankPath => _bankPath;
    [JsonIgnore] public SpriteAtlas? EventCommonAtlas => Assets.Load<SpriteAtlas>(_eventCommonAtlas);
    [JsonIgnore] public Sprite? DefaultRewardPreview => Assets.Load<Sprite>(_defaultRewardPreview);
    private SpriteAtlas? EventAtlas => Assets.Load<SpriteAtlas>(_eventAtlas);

    [JsonInclude] public Color PointsColor { get; private set; }
    [JsonInclude] public string AddButtonSfx { get; private set; } = "";
    [JsonInclude] public string RemoveButtonSfx { get; private set; } = "";
    [JsonInclude] public string ClaimRewardSfx { get; private set; } = "";
    [JsonInclude] public string PassUpgradeSfx { get; private set; } = "";
    [JsonInclude] public string BuySfx { get; private set; } = "";
    [JsonInclude] public string LevelUpSfx { get; private set; } = "";
    [JsonInclude] public string LevelPassUnlockSfx { get; private set; } = "";
    [JsonInclude] public string ProgressSfx { get; private set; } = "";

    /// <summary>The width of a reward's icon at the usual height, and whether it needs a wide place.</summary>
    public (float Width, bool Wide) GetRewardWidth(string value)
    {
        if (EventAtlas?[Name(value)] is not { } sprite) return (_defaultRewardWidth, false);
        var width = sprite.Width * _defaultRewardWidth / sprite.Height;
        return (width, width > _defaultRewardWidth + WideBy);
    }

    public Sprite? GetRewardSprite(string value, bool premium = false)
    {
        var name = Name(value);
        if (EventAtlas?[name] is { } plain) return plain;
        name += premium ? "_prem" : "_free";
        if (EventAtlas?[name] is { } ofTrack) return ofTrack;
        Log.Warn($"Not found sprite: ({name})");
        return EventAtlas?[premium ? "BasePrem" : "BaseFree"];
    }

    public Color GetLevelLightColor(bool prem) => _rewardLightColor.Get(prem);

    public Sprite? GetPreviewSprite(SpecialEvent eventType) =>
        EventCommonAtlas?[$"{eventType}_preview"] ?? Assets.Load<Sprite>(_defaultEventPreview);

    public Sprite? GetBackgroundSprite(SpecialEvent eventType) =>
        EventCommonAtlas?[$"{eventType}_back"] ?? Assets.Load<Sprite>(_defaultEventBackground);

    public Gradient GetRewardsGradient(bool premium) => premium ? _premGradient : _freeGradient;
    public Gradient GetMarkerGradient() => _markerGradient;

    public Sprite? GetRewardBackgroundSprite(bool isPrem, bool isBig) =>
        EventAtlas?[$"{(isPrem ? "prem" : "free")}_back_{(isBig ? "big" : "small")}"];

    /// <summary>Big and small rewards share their frame.</summary>
    public Sprite? GetRewardFrameSprite(bool isPrem, bool isBig) => EventAtlas?[isPrem ? "borderPrem" : "borderFree"];

    /// <summary>The pictures of a reward that is shown by several; none where the atlas lacks one.</summary>
    public bool TryGetCustomSprites(string oldValue, out Sprite?[]? sprites)
    {
        sprites = _customRewardSprites.Find(custom => custom.OldValue == oldValue)?.SpriteNames.Select(name => EventAtlas?[name]).ToArray();
        return sprites is not null;
    }

    public float GetScaleFactor() => _smallRewardScaleCoef;

    private static string Name(string value) => value.Replace("/", "");
}

public class CustomRewardSprites
{
    public string OldValue = "";
    public string[] SpriteNames = [];
}

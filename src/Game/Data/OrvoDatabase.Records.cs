using System.Text.Json.Serialization;
using Orvo.Contract;
using Orvo.Game.Base;

namespace Orvo.Game.Data;

public partial class OrvoDatabase
{
    public enum SpriteType
    {
        Cards,
    }

    /// <summary>How far a layer is drawn, from the lowest to the highest quality.</summary>
    public class Distance
    {
        public int layer;
        public float min;
        public float max;
    }

    /// <summary>Tuning of one kind that fits every car.</summary>
    public class GeneralTuning
    {
        public TunningType tunningType;
        public GeneralTuningGroup[] groups = [];
    }

    public class GeneralTuningGroup
    {
        public string groupName = "";
        public TuningItem[] items = [];
    }

    /// <summary>The parts made for one car.</summary>
    public class CarTuning
    {
        public string carName = "";
        public CarsTuningGroup[] groups = [];
    }

    public class CarsTuningGroup
    {
        public TunningType tunningType;
        public List<TuningItem> items = [];
    }

    public class TuningItem
    {
        /// <summary>For a part that cars share its number, such as "07"; for a car's own part its id, which ends in an underscore and the number.</summary>
        public string itemName = "";
        public bool newItem;
        /// <summary>No longer sold. At present nothing marks a part so, nor as exclusive, nor as <see cref="onlyForEvent"/>.</summary>
        public bool obsolete;
        public bool exclusiveItem;
        public string[] onlyForCars = [];
        public SpecialEvent onlyForEvent;
        public bool isGeneral;
        /// <summary>Shown only while the event pass of <see cref="lockEvent"/> runs.</summary>
        public bool isEventLock;
        public SpecialEvent lockEvent;

        /// <summary>Whether the shop lists it now.</summary>
        public bool CanShow()
        {
            if (obsolete) return false;
            if (onlyForEvent != SpecialEvent.None && ServerRules.Now.SpecialEvent != onlyForEvent) return false;
            return !isEventLock || Passes.Now.RunningEvent?.Event == lockEvent;
        }

        public int GetPartId() => int.Parse(itemName.AsSpan(itemName.LastIndexOf('_') + 1));
    }

    /// <summary>Everything that an avatar of one kind can wear.</summary>
    public class CharacterCustomization
    {
        public SkinType skin;
        /// <summary>One for each place where something is worn.</summary>
        public SkinCustomization[] customization = [];
        public List<SkinPreset> skinPresets = [];

        /// <summary>Names the looks in the player's language.</summary>
        public void UpdateTooltips()
        {
            foreach (var look in skinPresets) look.DisplayTooltip = LocalizationService.Instance.GetTextByKey($"{skin}_Preset_{look.Id}");
        }
    }

    public class SkinCustomization
    {
        public SkinPartType skinPartType;
        public CharacterCustomizationGroup[] groups = [];
        /// <summary>
        /// The stock item belongs to a group of clothes: then <see cref="defaultItemPath"/> names it. Today it is <see cref="defaultItem"/> everywhere.
        /// </summary>
        public bool defaultItemForPath;
        public CustomizationItem defaultItem = new();
        public BufferedCharacterPart defaultItemPath = new();
    }

    public class CharacterCustomizationGroup
    {
        public SkinPartGroup group;
        /// <summary>Whether its colours need a tool of the garage.</summary>
        public bool needExtension = true;
        /// <summary>Which tool they need.</summary>
        public GarageExtension paintExtension = GarageExtension.WearPaint;
        public List<CustomizationItem> items = [];
        public SkinPartType skinPartType;
    }

    /// <summary>A garment, with its colours and with what it blocks. Orvo.Contract's type of this name is the shop's offer for one.</summary>
    public class CustomizationItem
    {
        public CurrencyAmount price = new();
        public List<BlockedType> blockedType = [];
        public List<BlockedGroup> blockedGroup = [];
        public List<BlockedItem> blockedItem = [];
        public List<PaintTypeSettings> skinPaintTypeSettings = [];
        public List<PaintTypeSettings> opaquePaintTypeSettings = [];
        public List<PaintTypeSettings> transparentPaintTypeSettings = [];
        public List<PaintTypeSettings> texturePaintTypeSettings = [];
        public Color[] defaultOpaqueColors = White();
        public Color[] defaultTransparentColors = White();
        public Color[] skinColors = White();
        public SkinBrightness skinBrightness;
        public ReceivingType receivingType;
        public bool newItem = true;
        /// <summary>The event for which alone it is made. No item has one today.</summary>
        public SpecialEvent SpecialEvent;
        public SkinPartType skinPartType;

        [JsonIgnore] public bool IsOnlyForEvent => SpecialEvent != SpecialEvent.None;

        private static Color[] White() => [Color.White, Color.White, Color.White, Color.White];
    }

    /// <summary>Which skin the body gets, so that it suits the face. No face is pale today.</summary>
    public enum SkinBrightness
    {
        Default,
        Dark,
        Pale,
    }

    // What a worn item blocks: places, groups, single items. The blocked place then wears its stock item, or nothing. Today's items block only places.
    public class BlockedType
    {
        public SkinPartType blockedType;
        public bool replaceToDefault = true;
    }

    public class BlockedGroup
    {
        public SkinPartGroup blockedGroup;
        public bool replaceToDefault = true;
    }

    public class BlockedItem
    {
        public SkinPartGroup group;
        public int id;
        public bool replaceToDefault = true;
    }

    /// <summary>One of an avatar item's colours, or its picture. The paints of cars are another type of this name, in Orvo.Contract.</summary>
    public enum PaintType
    {
        RedChannel = 1,
        GreenChannel,
        BlueChannel,
        AlphaChannel,
        Texture,
    }

    public enum MaterialType
    {
        Skin,
        Opaque,
        Transparent,
        Texture,
    }

    /// <summary>A colour or a picture that the player may choose on an item.</summary>
    public class PaintTypeSettings
    {
        [JsonInclude] private Vector2 _alphaLimitRange = new(0, 1);

        public PaintType paintType = PaintType.RedChannel;
        public string atlas = "";
        public bool hasAlpha;
        public MaterialType materialType;
        public List<ColorPreset> skinColorPresets = [];

        public PaintTypeSettings()
        {
        }

        /// <summary>A channel of glass: how clear and how dark it may be.</summary>
        public PaintTypeSettings(Vector2 alphaLimits) => (_alphaLimitRange, hasAlpha) = (alphaLimits, true);

        [JsonIgnore] public float MinAlpha => _alphaLimitRange.X;
        [JsonIgnore] public float MaxAlpha => _alphaLimitRange.Y;
    }

    /// <summary>A ready colour, and how its button shows it.</summary>
    public class ColorPreset
    {
        public Color targetColor;
        public Color displayColor;
    }

    /// <summary>A whole look to put on at once.</summary>
    public class SkinPreset
    {
        /// <summary>The look's name in the player's language. Nothing in the game reads it.</summary>
        public string DisplayTooltip = "";
        public int Id;
        /// <summary>One for each place where something is worn.</summary>
        public BufferedCharacterPart[] CharacterParts = [];
        public bool newItem = true;
    }

    public enum AnimationType
    {
        Default,
        Outdoor,
        Indoor,
    }

    public class AnimationCustomization
    {
        public AnimationType type;
        public AnimationGroup[] AnimationGroups = [];
    }

    public class AnimationGroup
    {
        public CharacterAnimationGroup group;
        public CharacterAnimation[] animations = [];
    }

    public class CharacterAnimation
    {
        public CurrencyAmount price = new();
        /// <summary>Nothing reads this.</summary>
        public float spriteWidth = 75;
        public ReceivingType receivingType;
        public bool newItem = true;
    }

    /// <summary>Countries that share a language.</summary>
    public class LanguageGroup
    {
        /// <summary>The language as systems name it.</summary>
        public string groupName = "";
        public string groupShortName = "";
        public List<string> countries = [];
    }
}

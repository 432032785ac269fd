using Orvo.Contract;

namespace Orvo.Game.Data;

/// <summary>The player's avatar; empty until its data is loaded.</summary>
public sealed class Wardrobe : PlayerState<Wardrobe>
{
    public CharacterData? Owned { get; set; }
    public CharacterSamples? Looks { get; set; }
}

using Orvo.Contract;
using Orvo.Engine.Animation;
using Orvo.Game.Data;

namespace Orvo.Game.People.Bodies;

/// <summary>One of the two bodies. Loaded by path: "BodyConfigs/Male".</summary>
public class CharacterBodyConfig
{
    public string Id = "";
    public SkinType skinType;

    /// <summary>The template of the body, with <see cref="Skin"/> on its root.</summary>
    public string ArmaturePrefab = "";
    public AnimatorPlan AnimatorController = null!;
    public Dictionary<OrvoDatabase.SkinBrightness, Material> _skinMaterialMap = [];
    /// <summary>Nothing in the game reads it.</summary>
    public Color[] DefaultBodyColors = [Color.White, Color.White, Color.White, Color.White];

    public Material GetSkinMaterial(OrvoDatabase.SkinBrightness brightness) =>
        _skinMaterialMap.GetValueOrDefault(brightness) ?? _skinMaterialMap[OrvoDatabase.SkinBrightness.Default];
}

using Orvo.Game.Car;
using Orvo.Game.Data;

namespace Orvo.Game.Match.Cars;

/// <summary>Who sits in a car of the training race. Number 0 is the player himself.</summary>
public sealed class BotDataInstance(int number, ConfiguringBots settings) : ICarBot
{
    public readonly int viewID = number;
    public string nameBot => settings.nameBot;
    public string Name => settings.nameBot;
    public int PopularityLv => settings.popularityLv;
    public int CareerLevel => settings.careerLevel;
    public int CareerMedalLevel => settings.careerMedalLevel;
}

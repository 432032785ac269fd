/*
 * Declares a component whose only member is an enum of three places.
 */
namespace Orvo.Game.Foundation;
public class MusicRandom : Component { public enum Location { LoadingScreen, Garage, Game } }

using Engine.Scenes.Authored;

namespace Pexa.Common.Bot;

/// <summary>Marks an object that is ignored when the paths of bots are planned.</summary>
public struct IgnoredByBots : IComponent;

/// <summary>Marks a square of ground around an object that bots leave, and then walk round, for as long as the object is
/// switched on. Useful for ground that is about to vanish, or has vanished.</summary>
public struct AvoidedByBots : IComponent
{
    /// <summary>Length of a side in metres.</summary>
    public float Size;
}

/// <summary>Marks all parts of a scene object as ignored by bots. Useful for a door that opens, or a trap that is
/// mostly harmless.</summary>
sealed class BotsIgnoreTrait : SceneTrait<bool>
{
    protected override void Build(AuthoredObject target, bool value) =>
        target.Afterwards(() =>
        {
            if (value)
                foreach (var member in target.Members)
                    target.World.Add<IgnoredByBots>(member);
        });
}

using Engine.Scenes.Authored;

namespace Pexa.Common.Bot;

/// <summary>Marks an object that is ignored when the paths of bots are planned.</summary>
public struct IgnoredByBots : IComponent;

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

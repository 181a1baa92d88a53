using Engine.Scenes.Authored;

namespace Pexa.Common.Bot;

/// <summary>Bots plan their ways as if this were not there.</summary>
public struct IgnoredByBots : IComponent;

/// <summary>For a door that opens, or a trap that is mostly harmless; it holds for all within the object.</summary>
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

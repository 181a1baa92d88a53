using Engine.Animation;
using Engine.Content;
using Pexa.Common.Enums;
using Pexa.Common.ImpactEffects.Authoring;
using Pexa.Common.ImpactEffects.Settings;

namespace Pexa.Client.AnimationEvents;

/// <summary>An effect that an event of a clip plays: at a bone, or else at the body's feet.</summary>
public sealed class AnimationEventElementBlob
{
    public ImpactEffectActionPreset EffectPreset { get; init; }
    public PexaHumanBodyBones? CharacterBoneToSpawn { get; init; }
}

/// <summary>The effects of the clips' events, as <c>content/animation-events.json</c> names them. One a world that is seen.</summary>
public sealed class AnimationEventFXPresetComponent(ContentFolder content, EffectContent effects) : IComponent
{
    readonly Dictionary<uint, AnimationEventElementBlob[]> _presets = new AuthoredJson(effects.Converters)
        .Read<Dictionary<string, AnimationEventElementBlob[]>>(content, "animation-events.json")
        .ToDictionary(entry => AnimatorHash.Of(entry.Key), entry => entry.Value);

    public bool TryGetAnimFxPreset(uint nameHash, out AnimationEventElementBlob[] elements)
    {
        elements = _presets.GetValueOrDefault(nameHash, []);
        return elements.Length > 0;
    }
}

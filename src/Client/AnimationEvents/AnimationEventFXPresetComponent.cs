using Engine.Animation;
using Engine.Content;
using Pexa.Common.Enums;
using Pexa.Common.ImpactEffects.Authoring;
using Pexa.Common.ImpactEffects.Settings;

namespace Pexa.Client.AnimationEvents;

/// <summary>Effect that an animation event plays: at a bone, or at the body's feet if none is named.</summary>
public sealed class AnimationEventElementBlob
{
    public ImpactEffectActionPreset EffectPreset { get; init; }
    public PexaHumanBodyBones? CharacterBoneToSpawn { get; init; }

    /// <summary>Seconds in which the event has no effects again.</summary>
    public float Rest { get; init; }
}

/// <summary>Singleton with the effects of animation events, read from <c>content/animation-events.json</c>.</summary>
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

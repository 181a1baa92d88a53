using Pexa.Common.Character;

namespace Pexa.Meta.CharacterRenderer;

/// <summary>
/// Base of systems that report their findings to the <see cref="CharacterRenderer"/>, once that has attached itself.
/// </summary>
public abstract class RendererObserverSystem : SystemBase
{
    CharacterRenderer? _characterRenderer;

    public void SetCharacterRenderer(CharacterRenderer characterRenderer) => _characterRenderer = characterRenderer;

    protected sealed override void OnUpdate()
    {
        if (_characterRenderer != null)
            Report(_characterRenderer);
    }

    /// <summary>
    /// Reports to the renderer. This must not happen inside a query, since listeners may create requests meanwhile.
    /// </summary>
    protected abstract void Report(CharacterRenderer renderer);
}

[InGroup<CharacterRendererUpdateGroup>(Last = true)]
public sealed class SkinLoadedStatusObserverSystem : RendererObserverSystem
{
    protected override void OnCreate() => Require<CharacterSkinReferenceMapBlob>();

    protected override void Report(CharacterRenderer renderer)
    {
        for (var slot = 0; slot < World.SingletonBuffer<CharacterData>().Length; slot++)
            if (StatusOf(slot) is { } status)
                renderer.UpdateStatus(status, slot);
    }

    /// <summary>Returns the status of a slot, or null if the last status should be kept.</summary>
    SkinLoadedStatus? StatusOf(int slot)
    {
        // The hero in the slot is about to be changed or replaced.
        foreach (var request in Query<SetCharacterRequest>())
            if (request.Get<SetCharacterRequest>().Id == slot)
                return null;
        if (World.TryGet(World.ViewOf(slot), out CharacterViewData view) && view is { Enabled: true, SkinId: null })
            return SkinLoadedStatus.Loading;
        if (!World.TryGet(view.Character, out ActualSkinData skin))
            return SkinLoadedStatus.NotLoaded;
        return skin.LoadingStatus == SkinGradeLoadedStatus.GradeLoaded && World.Exists(skin.GradeEntity)
            ? SkinLoadedStatus.Loaded
            : SkinLoadedStatus.Loading;
    }
}

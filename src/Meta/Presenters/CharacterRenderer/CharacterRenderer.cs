/*
 * Forwards calls about heroes, taunts and pickups to a separate world by creating request
 * components there, and keeps reactive properties that the world's observer systems update.
 * SetCharacter only stores parameters, and LoadCharacter sends them. A request made before
 * SetWorld is dropped, but UpdateState loads the stored heroes as soon as there is a world and the
 * renderer is active. The camera is switched along with what is shown.
 */
using Pexa.Common.Character;
using Pexa.Common.Palette;
using Pexa.Common.Player;

namespace Pexa.Meta.CharacterRenderer;

/// <summary>
/// Turns the calls of the menus into requests in the renderer's world, and publishes what the systems there report.
/// </summary>
public sealed partial class CharacterRenderer(
    UserInterface ui,
    MetaHeroRenderSettings settings,
    CharacterDiffRendererSettings diffSettings
)
    : IInitializable,
        IDisposable,
        ICharacterRenderer,
        IWorldContainer,
        IColorPalette,
        ICharacterSkinsCollection,
        ICharacterDiffRenderer
{
    readonly Dictionary<int, ReactiveProperty<SkinLoadedStatus>> _skinLoadedStatus = [];
    readonly Dictionary<int, ReactiveProperty<bool>> _tauntPlayingState = [];
    readonly ReactiveProperty<SkinLoadedStatus> _pickupLoadedStatus = new();
    /// <summary>
    /// Parameters by character id. Entries stay after UnloadCharacter, so that the heroes can be
    /// loaded again when the renderer becomes active or gets another world.
    /// </summary>
    readonly Dictionary<int, CharacterParams> _activeCharacters = new(3);
    /// <summary>
    /// The latest diff effect of each character, kept so that a new one or a change of world can
    /// end it.
    /// </summary>
    readonly Dictionary<int, IDisposable> _diffEffects = [];
    readonly CharacterDiffRenderer _characterDiffRenderer = new(diffSettings);
    World? _world;
    /// <summary>
    /// The wanted state. It is kept while there is no world, and SetWorld applies it later.
    /// </summary>
    bool _isActive;
    bool _showPickup;

    public IReadOnlyReactiveProperty<SkinLoadedStatus> PickupStatus => _pickupLoadedStatus;

    public IObservable<SkinLoadedStatus> LoadedStatus(int id = 0) => PropertyOf(_skinLoadedStatus, id);

    public SkinLoadedStatus GetLoadedStatus(int id = 0) => PropertyOf(_skinLoadedStatus, id).Value;

    public IObservable<bool> TauntPlayingState(int id = 0) => PropertyOf(_tauntPlayingState, id);

    public bool GetTauntPlayingState(int id = 0) => PropertyOf(_tauntPlayingState, id).Value;

    public void UpdateStatus(SkinLoadedStatus newStatus, int id = 0) =>
        PropertyOf(_skinLoadedStatus, id).Value = newStatus;

    public void UpdatePickupStatus(SkinLoadedStatus newStatus) => _pickupLoadedStatus.Value = newStatus;

    public void UpdateTauntPlayingState(bool state, int id = 0) => PropertyOf(_tauntPlayingState, id).Value = state;

    public void SetAndLoadCharacter(CharacterParams param, int id = 0)
    {
        StopTaunt(id);
        SetCharacter(param, id);
        LoadCharacter(id);
    }

    public void SetCharacter(CharacterParams param, int id = 0)
    {
        // Checked before the store, so that a negative id leaves no entry behind.
        ArgumentOutOfRangeException.ThrowIfNegative(id);
        Log.Info($"[HeroRenderer] Set hero {param.Skin.Id}, grade {param.Skin.Grade}, index {id}");
        _activeCharacters[id] = param;
    }

    public void LoadCharacter(int id)
    {
        // The pickup gives way to the hero, even if the load then stops because no character was
        // set for the id.
        UnloadPickup();
        if (!_activeCharacters.TryGetValue(id, out var param))
        {
            Log.Error("Can't load character because it was not set, call SetCharacter");
            return;
        }
        Log.Info($"[HeroRenderer] Load hero {param.Skin.Id}, grade {param.Skin.Grade}, index {id}");
        Request(new SetCharacterRequest(param, ResetRotation: true, id));
        _camera.Enabled = true;
        // Resets the status until the world reports again. Loading a hero a second time thus
        // publishes Loaded as a change, which AnimateDiff waits for.
        UpdateStatus(SkinLoadedStatus.NotLoaded, id);
    }

    public void RotateCharacter(float angle, int id = 0) => Request(new RotateCharacterRequest(angle, id));

    public void UnloadCharacter(int id = 0)
    {
        if (GetLoadedStatus(id) == SkinLoadedStatus.NotLoaded)
            return;
        Log.Info($"[HeroRenderer] Unload hero index {id}");
        Request(new DestroyCharacterRequest(id));
        SwitchOffUnusedCamera();
    }

    public void ShowTaunt(int tauntId, float startTime = 0, int id = 0, bool muteSound = false)
    {
        Log.Info($"[HeroRenderer] Show taunt {id} {tauntId}");
        Request(new ShowTauntRequest(tauntId, id, startTime, muteSound));
    }

    public void StopTaunt(int id = 0)
    {
        Log.Info($"[HeroRenderer] Stop taunt {id}");
        Request(new StopTauntRequest(id));
    }

    public void SetPickup(
        int pickupId,
        int skinId,
        float initialScale = 1,
        Vector3 initialPosition = default,
        Quaternion initialRotation = default
    )
    {
        _showPickup = true;
        Log.Info($"[HeroRenderer] Set pickup {pickupId}, skin {skinId}");
        // A default Quaternion is all zeros and no valid rotation, so an omitted argument becomes
        // Identity.
        var rotation = initialRotation == default ? Quaternion.Identity : initialRotation;
        Request(new SetPickupRequest(pickupId, skinId, initialScale, initialPosition, rotation));
        _camera.Enabled = true;
    }

    public void RotatePickup(float angle) => Request(new RotatePickupRequest(angle));

    public void UnloadPickup()
    {
        if (!_showPickup)
            return;
        // Cleared before SwitchOffUnusedCamera, which reads it and would otherwise leave the
        // camera on.
        _showPickup = false;
        Request(new DestroyPickupRequest());
        UpdatePickupStatus(SkinLoadedStatus.NotLoaded);
        SwitchOffUnusedCamera();
    }

    public void SetActive(bool active)
    {
        _isActive = active;
        UpdateState();
    }

    public void SetWorld(World? world)
    {
        // Ends the effects while the diff renderer still has the world they were started in.
        StopDiffEffects();
        _world = world;
        _characterDiffRenderer.SetWorld(world);
        if (world == null)
            return;
        // The three observers get this object so that they can report loading and taunt states
        // back to it.
        world.System<SkinLoadedStatusObserverSystem>().SetCharacterRenderer(this);
        world.System<MetaPickupLoadedStatusObserverSystem>().SetCharacterRenderer(this);
        world.System<TauntPlayingStateObserverSystem>().SetCharacterRenderer(this);
        // Brings the new world in line with the current state: its groups are enabled or paused,
        // and if the renderer is active, the stored heroes are loaded.
        UpdateState();
    }

    public Color GetColorById(ushort id) =>
        _world != null && _world.TrySingleton(out PaletteComponent palette)
            ? palette.Palette.GetColorByIndex(id)
            : throw new InvalidOperationException("Palette not found or world not loaded.");

    /// <summary>
    /// Replaces entries and adds none, so outColors must already hold at least as many as ids.
    /// Throws like GetColorById if there is no palette.
    /// </summary>
    public void GetColorsByIds(IReadOnlyList<ushort> ids, IList<Color> outColors)
    {
        for (var i = 0; i < ids.Count; i++)
            outColors[i] = GetColorById(ids[i]);
    }

    public CharacterSkinReference GetSkin(int index) =>
        _world != null && _world.TrySingleton(out CharacterSkinReferenceMapBlob skins)
            ? skins.Blob[index]
            : throw new InvalidOperationException("Skins not found or world not loaded");

    public IDisposable AnimateDiff(Skin otherSkin, int currentCharacterId)
    {
        var effect = new CompositeDisposable();
        // A character has one diff at a time, so a new one ends the last.
        _diffEffects.GetValueOrDefault(currentCharacterId)?.Dispose();
        _diffEffects[currentCharacterId] = effect;
        // Starts at once if the character is already loaded, and again each time it is reloaded,
        // until the effect is disposed. The animations are collected in the effect and end with
        // it.
        effect.Add(
            LoadedStatus(currentCharacterId)
                .Where(status => status == SkinLoadedStatus.Loaded)
                .Subscribe(_ => effect.Add(_characterDiffRenderer.AnimateDiff(otherSkin, currentCharacterId)))
        );
        return effect;
    }

    public void Dispose()
    {
        // Taken out of the picture before the texture is released, so that the camera no longer
        // draws into it.
        ui.Picture.Cameras.Remove(_camera);
        ClearRenderTexture();
        StopDiffEffects();
        foreach (var status in _skinLoadedStatus.Values)
            status.Dispose();
        foreach (var state in _tauntPlayingState.Values)
            state.Dispose();
        _pickupLoadedStatus.Dispose();
    }

    /// <summary>
    /// Applies _isActive to the world, the camera and the stored heroes; without a world it does
    /// nothing, and SetWorld calls it again. If any hero is stored, activating also removes a
    /// pickup, because LoadCharacter does so.
    /// </summary>
    void UpdateState()
    {
        if (_world == null)
            return;
        _world.System<CharacterRendererUpdateGroup>().Enabled = _isActive;
        _world.System<PickupRendererUpdateGroup>().Enabled = _isActive;
        _camera.Enabled = _isActive;
        foreach (var id in _activeCharacters.Keys.ToArray())
        {
            if (_isActive)
                LoadCharacter(id);
            else
                UnloadCharacter(id);
        }
    }

    void SwitchOffUnusedCamera()
    {
        if (_activeCharacters.Count == 0 && !_showPickup)
            _camera.Enabled = false;
    }

    void StopDiffEffects()
    {
        foreach (var effect in _diffEffects.Values)
            effect.Dispose();
        _diffEffects.Clear();
    }

    /// <summary>
    /// Creates an entity with the request for the world's systems to handle. Without a world the
    /// request is logged and lost: a hero set earlier is still loaded later from _activeCharacters,
    /// but a taunt or a rotation isn't repeated.
    /// </summary>
    void Request<T>(in T request)
        where T : struct, IComponent
    {
        if (_world == null)
            Log.Info($"[HeroRenderer] There is no world for {typeof(T).Name}");
        else
            _world.Create(request);
    }

    /// <summary>
    /// Creates the property on first use, so a view can subscribe to an id before anything is
    /// reported for it and still get the later values. Until then it has the default value of T.
    /// </summary>
    static ReactiveProperty<T> PropertyOf<T>(Dictionary<int, ReactiveProperty<T>> properties, int id) =>
        properties.TryGetValue(id, out var property) ? property : properties[id] = new ReactiveProperty<T>();
}

/*
 * Combines the loading states of hero and pickup into one visual state, and turns whichever of
 * them is loaded. Mouse and stick both go through Drag, which turns at once and notes the angle
 * and time. When a mouse drag ends, EndDrag makes a speed of these, and OnFrame slows it down to
 * zero. The subscriptions are made on enabling and kept in OnDisableDisposables, so SetDependency
 * has to be called earlier.
 */
namespace Pexa.Meta.Presenters.Common;

/// <summary>
/// Shows a placeholder while a hero or a pickup loads, and lets the player turn it by dragging or with the right
/// stick.
/// </summary>
public sealed class HeroRendererPresenter : UIElementBase
{
    const string LOADING_HERO_STATE = "Hero",
        LOADING_STATE = "Spinner",
        LOADED_STATE = "Loaded";

    ICharacterRenderer _characterRenderer = null!;
    MetaHeroRenderSettings _settings = null!;
    IVirtualPromptButtonFactory _virtualPromptButtonFactory = null!;
    /// <summary>
    /// Speed of the spin after a drag: the sign is its direction, and zero means that there is no
    /// spin.
    /// </summary>
    float _rotateEndSpeed,
        _lastTurn;
    double _lastTurnTime;

    public DragDetector DragDetector { get; set; } = null!;

    [States(LOADING_HERO_STATE, LOADING_STATE, LOADED_STATE)]
    public StateSwitcher Switcher { get; set; } = null!;
    public bool Rotatable { get; set; }
    public bool UnloadHeroOnDisable { get; set; }
    public int HeroIndex { get; set; }

    static FrameTime Time => GameHost.Current!.Time;

    public void SetDependency(
        ICharacterRenderer characterRenderer,
        MetaHeroRenderSettings metaHeroRenderSettings,
        IVirtualPromptButtonFactory virtualPromptButtonFactory
    )
    {
        _characterRenderer = characterRenderer;
        _settings = metaHeroRenderSettings;
        _virtualPromptButtonFactory = virtualPromptButtonFactory;
    }

    protected override void OnEnabled()
    {
        var hero = _characterRenderer.LoadedStatus(HeroIndex);
        OnDisableDisposables.Add(
            hero.CombineLatest(_characterRenderer.PickupStatus, StateOf).Subscribe(Switcher.SwitchState)
        );
        if (!Rotatable)
            return;
        // Stops a spin that is still running and clears the last turn, so pressing and releasing
        // without a move starts no new one.
        OnDisableDisposables.Add(DragDetector.OnDragStartEvent.Subscribe(_ => Drag(0)));
        // The sign is reversed: a movement towards positive X gives a negative angle.
        OnDisableDisposables.Add(
            DragDetector.OnDragEvent.Subscribe(moved => Drag(-moved.X * _settings.MouseRotateSensitivity))
        );
        OnDisableDisposables.Add(DragDetector.OnDragStopEvent.Subscribe(_ => EndDrag()));

        // Assigning new hints disposes the previous ones, so the two kinds are not shown together.
        var hints = new SerialDisposable();
        // A loaded hero takes precedence. The pickup's hint is chosen only while the hero is not
        // loaded and the pickup is loading or loaded.
        var showsPickup = hero.CombineLatest(
            _characterRenderer.PickupStatus,
            (hero, pickup) => pickup != SkinLoadedStatus.NotLoaded && hero != SkinLoadedStatus.Loaded
        );
        OnDisableDisposables.Add(hints);
        // A pickup that goes from loading to loaded leaves the value unchanged, so the controls
        // are not built again.
        OnDisableDisposables.Add(
            showsPickup
                .DistinctUntilChanged()
                .Subscribe(isPickup => hints.Disposable = AddTurningControls(isPickup ? "spin_pickup" : "spin_ortell"))
        );
    }

    protected override void OnFrame(in FrameTime time)
    {
        if (_rotateEndSpeed == 0)
            return;
        // At a speed of 100 and a deceleration of 200, a frame of 0.1 seconds leaves 80 and turns
        // by 8. The lower limit of 0 keeps the deceleration from reversing the spin.
        var speed = MathF.Max(0, MathF.Abs(_rotateEndSpeed) - _settings.RotationDeceleration * time.Delta);
        _rotateEndSpeed = MathF.CopySign(speed, _rotateEndSpeed);
        RotateDisplayedObject(_rotateEndSpeed * time.Delta);
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        // Otherwise the old spin would go on when the object is enabled again.
        _rotateEndSpeed = 0;
        if (UnloadHeroOnDisable)
            _characterRenderer.UnloadCharacter(HeroIndex);
    }

    /// <summary>
    /// One loaded object is enough to remove the placeholder. The hero's placeholder is also the
    /// fallback when nothing is loading.
    /// </summary>
    static string StateOf(SkinLoadedStatus hero, SkinLoadedStatus pickup) =>
        hero == SkinLoadedStatus.Loaded || pickup == SkinLoadedStatus.Loaded ? LOADED_STATE
        : pickup == SkinLoadedStatus.Loading ? LOADING_STATE
        : LOADING_HERO_STATE;

    CompositeDisposable AddTurningControls(string hintAlias)
    {
        var stick = _virtualPromptButtonFactory.Create(
            UiKeyCommand.RightStickAxis,
            false,
            DragDetector.Object,
            new BottomPanelHintInfo(hintAlias, ShowBottomPanelHintType.OnlyGamepad)
        );
        var mouse = _virtualPromptButtonFactory.CreateDecorativeVirtualButton(
            DecorativeKey.HorizontalScroll,
            new BottomPanelHintInfo(hintAlias, ShowBottomPanelHintType.OnlyKeyboard)
        );
        // The stick's lean acts as a speed and is multiplied by the frame time, while a mouse
        // movement is already a distance. No EndDrag follows the stick, so it leaves no spin.
        return
        [
            stick
                .OnClick(playSound: false)
                .Subscribe(lean => Drag(Time.Delta * lean.X * _settings.GamepadRotateSensitivity)),
            mouse.DisplayButton(DragDetector.Object),
        ];
    }

    void Drag(float angle)
    {
        _rotateEndSpeed = 0;
        _lastTurn = angle;
        _lastTurnTime = Time.Elapsed;
        RotateDisplayedObject(angle);
    }

    void EndDrag()
    {
        // The last drag may have come in this very frame; the limit avoids a division by zero.
        var seconds = Math.Max(Time.Elapsed - _lastTurnTime, 0.001);
        // A last turn of 6 made 0.02 seconds ago gives 300, before the limit. After holding still
        // for 2 seconds it gives only 3, so a pause before letting go nearly removes the spin.
        _rotateEndSpeed = Math.Clamp(
            (float)(_lastTurn / seconds),
            -_settings.RotationMaxEndSpeed,
            _settings.RotationMaxEndSpeed
        );
    }

    void RotateDisplayedObject(float angle)
    {
        // The two checks are independent: if hero and pickup are both loaded, both turn.
        if (_characterRenderer.GetLoadedStatus(HeroIndex) == SkinLoadedStatus.Loaded)
            _characterRenderer.RotateCharacter(angle, HeroIndex);
        if (_characterRenderer.PickupStatus.Value == SkinLoadedStatus.Loaded)
            _characterRenderer.RotatePickup(angle);
    }
}

using Engine.Audio;
using Pexa.Meta.Models.MainMenu;

namespace Pexa.Meta.Presenters.Common;

/// <summary>
/// Loading screen on which the maps spin past until the next level is loaded. They stop at the map of that level.
/// </summary>
public sealed class SelectLevelPreloaderControl : BaseControl<ISelectLevelPreloaderPresentationModel>
{
    readonly List<MapPreviewControl> _mapImages = [];
    IAudioGameSettings? _audioGameSettings;
    int _offset;
    bool _hasStopped;

    public UIArcCarousel Carousel { get; set; } = null!;
    public LevelFrontItemAnimator Front { get; set; } = null!;
    public MapPreviewControl Target { get; set; } = null!;
    public SoundEmitter SwitchSound { get; set; } = null!;
    public SoundEmitter SelectedSound { get; set; } = null!;

    [States(typeof(LevelSelectState))]
    public StateSwitcher Switcher { get; set; } = null!;

    /// <summary>Seconds for which the maps spin on after the level is loaded.</summary>
    public float MinDuration { get; set; } = 5;

    MapData MiddleMap => MapAt(Carousel.MiddleElement + _offset);

    public void SetDependency(IAudioGameSettings? audioGameSettings = null) => _audioGameSettings = audioGameSettings;

    /// <summary>Stops at the selected map without waiting until it comes past.</summary>
    public void ShowSelectedMap()
    {
        if (!_hasStopped)
            Stop();
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        _audioGameSettings?.SetMuteVolume(VolumeType.Music, true);
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        SwitchSound.Stop();
        _audioGameSettings?.SetMuteVolume(VolumeType.Music, false);
    }

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        Switcher.SwitchState(Model.State);
        _offset = 0;
        _hasStopped = false;
        _mapImages.Clear();
        _mapImages.AddRange(Carousel.Elements.Select(card => card.Object.Get<MapPreviewControl>()!));
        foreach (var (index, card) in _mapImages.Index())
            card.SetBinding(MapAt(index));
        Target.SetBinding(MiddleMap);

        modelBindings.Add(Carousel.OnMove.Subscribe(_ => Step()));
        modelBindings.Add(
            Model
                .ShouldFinishAnimation.Where(should => should)
                .Debounce(MinDuration)
                .SelectMany(_ => Streams.EveryFrame)
                .Where(_ => !_hasStopped && IsAtSelectedMap())
                .Take(1)
                .Subscribe(_ => Stop())
        );
        SwitchSound.Play();
        Carousel.StartCarousel();
        Front.PlayRotationInfinite();
    }

    MapData MapAt(int index) =>
        Model.MapPool.Count == 0 ? Model.SelectedMapPreview : Model.MapPool[index % Model.MapPool.Count];

    /// <summary>
    /// Whether the selected map is in the middle. If the pool doesn't contain it, it would never get there, so any
    /// map will do.
    /// </summary>
    bool IsAtSelectedMap()
    {
        var id = Model.SelectedMapPreview.Id;
        return MiddleMap.Id == id || Model.MapPool.All(map => map.Id != id);
    }

    void Step()
    {
        _mapImages[_offset % _mapImages.Count].SetBinding(MapAt(_offset + _mapImages.Count));
        _offset++;
        Target.SetBinding(MiddleMap);
    }

    void Stop()
    {
        _hasStopped = true;
        Target.SetBinding(Model.SelectedMapPreview);
        SwitchSound.Stop();
        SelectedSound.Play();
        Carousel.StopCarousel(Model.MarkReady);
        Front.PlayChosen();
    }
}

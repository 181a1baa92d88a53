/*
 * Drives two scenes with made-up data in place of a match. CarouselSample binds a preloader model
 * and asks it at once to finish, while Ready follows the model's flag. TelevisionSample sends its
 * message through the global broker and then schedules itself again.
 */
using Pexa.Client.QualificationScene;
using Pexa.Meta.Models.MainMenu;
using Pexa.Meta.Presenters;

namespace Pexa.Meta.Gallery;

/// <summary>Shows the loading screen on which maps spin past, until it stops at the toy box.</summary>
sealed class CarouselSample : SceneBehaviour
{
    static readonly string[] Levels = ["candy-volcano", "coin-garden", "toybox", "last-train", "bath-harbour"];

    public SelectLevelPreloaderControl SelectLevel { get; set; } = null!;
    public SceneObject Ready { get; set; } = null!;

    protected override void OnStart()
    {
        MapData[] maps =
        [
            .. Levels.Select(id => new MapData(id, new MapInfo($"map/{id}", $"map_{id}_title", null, 12, Color.White))),
        ];
        // The index counts from 0, so maps[2] is "toybox"; a change to the order of Levels also
        // changes where the carousel stops.
        var model = new SelectLevelPreloaderPresentationModel(maps[2], maps, LevelSelectState.Default);
        SelectLevel.SetBinding(model);
        model.IsReady.Subscribe(isReady => Ready.Active = isReady).EndWith(this);
        model.FinishAnimation();
    }
}

/// <summary>Publishes news for the television every few seconds.</summary>
sealed class TelevisionSample : SceneBehaviour
{
    const float Interval = 6;

    protected override void OnStart() => Publish(after: 0.1f);

    void Publish(float after) =>
        Streams
            .After(after)
            .Subscribe(_ =>
            {
                MessageBroker.Default.Publish(new PlayQualificationTvAnimation(12, 8));
                // Each message schedules the next one, so they come after about 0.1, 6.1 and 12.1
                // seconds.
                Publish(Interval);
            })
            .EndWith(this);
}

using Engine.Rendering;
using Engine.Scenes;
using Engine.UI;

namespace Pexa.Common.Items.SceneBehaviours
{
    /// <summary>A ring over an empty dispenser, which fills up until the next item appears. It always faces the
    /// camera.</summary>
    public sealed class DispenserReloadingPresenter : SceneBehaviour
    {
        const float MetresPerPoint = 0.0125f;

        /// <summary>The ring is gone when it is so near to the camera, and whole from twice as far, in metres.</summary>
        const float Close = 2;

        Camera? _camera;
        CanvasGroup _group = null!;

        /// <summary>The image that is filled.</summary>
        public Image ReloadingIndicator { get; private set; } = null!;
        public Vector3 Offset { get; set; } = new(0, 1, 0);

        protected override void OnAwake()
        {
            // A picture of the map alone has no views.
            if (UserInterface.TryOf(Stage.Picture)?.Views is not { } views)
                return;
            _camera = Stage.Picture.Cameras.FirstOrDefault();
            var view = views.Create("match/Reloading", Stage, Object);
            _group = view.Get<CanvasGroup>()!;
            ReloadingIndicator = view.Children.Single(part => part.Name == "Filled").Get<Image>()!;
        }

        public void UpdateIndicator(float value, Vector3 position)
        {
            if (_camera == null)
                return;
            ReloadingIndicator.FillAmount = value;
            var distance = Vector3.Distance(position + Offset, _camera.Position);
            _group.Alpha = Math.Clamp(distance / Close - 1, 0, 1);
            Object.World = new LocalTransform(position + Offset, _camera.Rotation, MetresPerPoint);
        }
    }
}

namespace Pexa.Common.Items
{
    /// <summary>On a dispenser that shows how long the next item takes to appear.</summary>
    public struct ItemDispenserReloadingComponent : IComponent
    {
        /// <summary>Template of the standard indicator.</summary>
        public static readonly Asset<SceneObject> Usual = new(
            "reloading",
            () =>
            {
                var template = new SceneObject("Reloading");
                template.Add<DispenserReloadingPresenter>();
                return template;
            }
        );

        public bool StartedLoad;

        /// <summary>Template of an object with a <see cref="DispenserReloadingPresenter"/>.</summary>
        public Asset<SceneObject>? Reference;
        public bool IsShowed;
    }

    /// <summary>On a dispenser: its indicator, which is destroyed with the dispenser.</summary>
    public sealed class ItemDispenserReloadingIndicatorComponent : IComponent, IDisposable
    {
        public bool Initialized { get; set; }
        public DispenserReloadingPresenter? Presenter { get; set; }

        public void Dispose()
        {
            Presenter?.Object.Destroy();
            Presenter = null;
        }
    }
}

using Engine.Rendering;
using Engine.Scenes;

namespace Pexa.Common.Items.SceneBehaviours
{
    /// <summary>A ring of beads over an empty dispenser, which fills up until the next item appears. It always faces
    /// the camera.</summary>
    public sealed class DispenserReloadingPresenter : SceneBehaviour
    {
        const int Beads = 20;

        static readonly Color Full = Color.Hex("#ffe14d"),
            Empty = Color.White.WithAlpha(0.5f);

        readonly ParticleCloud _ring = new(Beads) { Count = Beads, Shape = ParticleShape.Disc };
        Camera? _camera;

        public Vector3 Offset { get; set; } = new(0, 1, 0);
        public float Radius { get; set; } = 0.42f;

        /// <summary>How full the ring is, from 0 to 1.</summary>
        public float FillAmount { get; private set; }

        protected override void OnAwake() => _camera = Stage.Picture.Cameras.FirstOrDefault();

        protected override void OnEnabled() => Stage.Picture.Particles.Add(_ring);

        protected override void OnDisabled() => Stage.Picture.Particles.Remove(_ring);

        public void UpdateIndicator(float value, Vector3 position)
        {
            if (_camera == null)
                return;
            FillAmount = Math.Clamp(value, 0, 1);
            Object.Local.Position = position + Offset;
            Object.Local.Rotation = Rotations.Look(-_camera.Forward, _camera.Up);
            for (var i = 0; i < Beads; i++)
            {
                var (sin, cos) = Rotations.SinCos(i * MathF.Tau / Beads);
                ref var bead = ref _ring.Items[i];
                bead.Position = Object.Local.TransformPoint(new Vector3(-sin, cos, 0) * Radius);
                bead.Color = i < FillAmount * Beads ? Full : Empty;
                bead.Size = bead.StartSize = 0.15f;
            }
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

/*
 * Extends the common hero card with a shard counter and decor; the slider is refreshed along with
 * the label, because ShardsShare is a plain value that is read whenever ShardLabel publishes.
 */
namespace Pexa.Meta.Presenters.Cards;

public sealed class HeroShardControl : BaseHeroCardControl
{
    public LabelControl ShardsLabel { get; set; } = null!;
    public Slider Shards { get; set; } = null!;
    public SceneObject[] Decor { get; set; } = [];

    protected override void OnModelUpdate(IBaseHeroCardPresentationModel model, CompositeDisposable modelBindings)
    {
        base.OnModelUpdate(model, modelBindings);
        // The base part accepts any hero model and stays bound. The shard parts need this
        // interface, so they are left untouched without it.
        if (model is not IHeroShardPresentationModel shards)
        {
            Log.Error("Provided model is not a IHeroShardPresentationModel", this);
            return;
        }

        modelBindings.Add(shards.ShardLabel.Subscribe(ShowShards));
        foreach (var decor in Decor)
            decor.Active = !shards.DisableDecor;

        void ShowShards(LabelModel? label)
        {
            ShardsLabel.SetBindingAndSetActive(label);
            Shards.Value = shards.ShardsShare;
        }
    }
}

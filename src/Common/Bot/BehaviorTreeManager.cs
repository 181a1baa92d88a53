using Engine.Hosting;
using Engine.Navigation;
using Engine.Trees;

namespace Pexa.Common.Bot;

/// <summary>The hub of the bots of a world: their minds, what they see of the world in this tick, and what they want to do in
/// it. One a world.</summary>
public sealed partial class BehaviorTreeManager : IComponent
{
    /// <summary>A character that can be hit now.</summary>
    public readonly record struct VincibleCharacter(Entity Entity, Vector3 Position);

    readonly World _world;
    readonly BotContent _content;
    readonly List<PathGraphLink> _dynamicGraphLinks = [];
    GraphSceneBehaviour? _graphOfDynamicLinks;
    int _botsMade;

    public BehaviorTreeManager(World world, BotContent content)
    {
        _world = world;
        _content = content;
        Random = new XorShift(world.NewSeed());
        Pathfinder = new Pathfinder(this);
        var gravity = world.TrySingleton(out PhysicsStep rules) ? rules.Gravity : new PhysicsStep().Gravity;
        DiveLength = ExpectedJumpLength(content.DiveVelocity, gravity);
    }

    /// <summary>In the order in which they came. An even place has its turn in even ticks, an odd one in odd ticks.</summary>
    public List<BotId> ActiveBehaviors { get; } = [];
    public IBotRatingProvider RatingProvider { get; set; } = new ProdBotRatingProvider();
    public Pathfinder Pathfinder { get; }
    public BotContent Content => _content;

    /// <summary>What bots leave to chance.</summary>
    public XorShift Random;

    /// <summary>How far a dive carries, in metres.</summary>
    public float DiveLength { get; }

    /// <summary>Seconds.</summary>
    public float Time => (float)_world.Time.Elapsed;

    public NavMeshes Ground => _ground ??= _world.Singleton<NavMeshes>();
    NavMeshes? _ground;

    /// <summary>How the level's islands hang together; null while that is not there.</summary>
    public GraphSceneBehaviour? NavigationLinks
    {
        get
        {
            var graph = _world.TrySingleton<BotNavigationProviderComponent>(out var provider) ? provider.Graph : null;
            if (graph == _graphOfDynamicLinks)
                return graph;

            // Another map: nothing that was learnt about the old one holds.
            _graphOfDynamicLinks = graph;
            Pathfinder.Forget();
            _dynamicGraphLinks.Clear();
            if (graph != null)
                _dynamicGraphLinks.AddRange(graph.Graph.Where(GraphHelper.IsValidDynamicGraphLink));
            return graph;
        }
    }

    /// <summary>The links that can only be used at times.</summary>
    public IReadOnlyList<PathGraphLink>? DynamicGraphLinks => NavigationLinks == null ? null : _dynamicGraphLinks;

    public BotId GetOrInstantiateBot(Entity player)
    {
        foreach (var known in ActiveBehaviors)
            if (known.PlayerEntity == player)
                return known;
        var bot = new BotId { PlayerEntity = player, Number = _botsMade++ };
        bot.BehaviorTree = _content.Trees.Make(BotContent.MainTree, new BotMind(this, bot));
        ActiveBehaviors.Add(bot);
        Log.Info($"[Bot] {DebStr(player)} added BotId");
        return bot;
    }

    public void DestroyBot(Entity player)
    {
        var index = ActiveBehaviors.FindIndex(bot => bot.PlayerEntity == player);
        if (index < 0)
            return;
        Log.Info($"[Bot] {DebStr(player)} is removed ");
        ActiveBehaviors.RemoveAt(index);
    }

    /// <summary>Lets those bots think whose turn it is.</summary>
    public void RunTrees(uint tick)
    {
        for (var i = 0; i < ActiveBehaviors.Count; i++)
            if (ActiveBehaviors[i].IsActive && (i & 1) == (tick & 1))
                ActiveBehaviors[i].BehaviorTree.Tick();
    }

    public bool Exists(Entity entity) => _world.Exists(entity);

    /// <summary>How far a jump carries up to its highest point.</summary>
    public static float ExpectedJumpLength(Vector3 velocity, Vector3 gravity) =>
        velocity.Y <= 0 ? 0 : new Vector2(velocity.X, velocity.Z).Length() * (velocity.Y / gravity.Length());

    public static string DebStr(Entity entity) =>
        entity.IsNull ? "Entity.Null" : $"Entity({entity.Index}:{entity.Version})";
}

/// <summary>What the tasks of a tree belong to.</summary>
public sealed record BotMind(BehaviorTreeManager Manager, BotId Bot);

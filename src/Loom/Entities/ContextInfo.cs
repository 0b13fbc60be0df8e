namespace Loom.Entities;

/// <summary>What a context is called and which components it knows, by index.</summary>
public sealed record ContextInfo(string Name, string[] ComponentNames, Type[] ComponentTypes);

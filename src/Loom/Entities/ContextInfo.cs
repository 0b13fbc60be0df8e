namespace Loom.Entities;

/// <summary>The name of a context and of its components, by index.</summary>
public sealed record ContextInfo(string Name, string[] ComponentNames, Type[] ComponentTypes);
